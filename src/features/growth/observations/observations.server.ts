/*
 * Reads observations and their checklists from the learning server and submits filled ones. An
 * observation's result steers the way: without one, the blank checklist is asked for, with one,
 * the assessed checklist. Both replies are brought into the same shape, a list of headed sections,
 * so that the pages need not tell them apart. Since an observation has no id, four of its fields
 * together name it in each of these requests.
 */
import { type FormFields, learningServerRequest } from '#features/growth/learning/learning.server'
import { learningChange } from '#features/growth/learning/learningChange'
import type { LearningPeriod } from '#features/growth/learning/periods'
import {
  dictionary,
  first,
  inside,
  list,
  map,
  number,
  type Read,
  record,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { own, quiet } from '#server/servers'

declare global {
  interface LearningState {
    isSocTrainer?: boolean
    /** The list's tab. */
    socScreenStatus?: LearningPeriod
    /**
     * Written by the list just before it navigates, read by the checklist page when it is built,
     * and emptied after a submit.
     */
    currentSOCData?: { observation: Observation; checklist: Checklist }
  }
}

const observation = record({
  course: text,
  emp_id: text,
  emp_name: text,
  designation: text,
  /** As the server writes it. */
  plan_date: text,
  training_sub_type: text,
  /** Empty while it is still to do. */
  result: text,
  course_name: text,
  category_name: text,
  training_type: text,
  soc_name: text,
  trainer_name: text,
})
export type Observation = Read<typeof observation>

/**
 * The server's numbers for the tabs: 'present' is asked for as 2.
 */
const values: Record<LearningPeriod, number> = { past: 1, present: 2, future: 3 }

export const fetchSOCData = (period: LearningPeriod, isTrainer: boolean) =>
  learningServerRequest(
    'get_soc_list',
    { value: values[period], is_trainer: Number(isTrainer) },
    inside('result', list(observation)),
    quiet,
  )

/** An observation has no id: this is what tells it from others. */
const nameOf = ({ course, emp_id, plan_date, soc_name }: Observation): FormFields => ({
  course,
  emp_id,
  plan_date,
  soc_name,
})

const item = record({ id: text, name: text, answer: text })
export type ObservationItem = Read<typeof item>

/**
 * The reply is keyed by heading. { Guards: [x, y] } becomes [{ heading: 'Guards', cheklist: [x, y]
 * }], which the page can map over.
 */
const sections = map(dictionary(rowsWith('id', item)), byHeading =>
  Object.entries(byHeading).map(([heading, cheklist]) => ({ heading, cheklist })),
)

const assessment = record({ score: number, comments: text })

/**
 * One shape for both replies; the assessment is set only for an observation that has a result.
 */
interface Checklist {
  sections: Read<typeof sections>
  assessment?: Read<typeof assessment>
}

/**
 * A status that is not yes, or a reply without a result, ends as no sections. The list page takes
 * that as 'no checklist' and stays where it is.
 */
const toDo = map(
  record({ status: yes, result: first(record({ List: sections })) }),
  ({ status, result }): Checklist => ({ sections: (status && result?.List) || [] }),
)

/**
 * Here the status is compared as a number: anything but 1 leaves the sections empty, even if the
 * reply brings a list.
 */
const finished = map(
  record({ status: number, result: record({ assessment, List: sections }) }),
  ({ status, result }): Checklist => ({
    sections: status === 1 ? result.List : [],
    assessment: result.assessment,
  }),
)

/**
 * The result picks both the request and its reader. The two choices have to change together, as
 * each reader fits only its own reply.
 */
export const getChecklist = (observation: Observation, signal: AbortSignal) =>
  learningServerRequest(
    observation.result ? 'get_soc_result' : 'get_soc_checklist',
    nameOf(observation),
    observation.result ? finished : toDo,
    { quiet: true, signal },
  )

/** The answers by their items' ids. */
export const submitForm = (observation: Observation, answers: Record<string, string>, comments: string) =>
  learningChange(
    'submit_soc_checklist',
    { ...nameOf(observation), answers: JSON.stringify(answers), comments },
    unread,
    own,
  )
