import { sessionVars } from '#base/vars'
import { dropEntered } from '#frame/entered'
import { navigate } from '#frame/pages'
import type { AnyView } from '#frame/view'
import {
  count,
  type Id,
  id,
  idOrZero,
  isSameId,
  named,
  type Read,
  type Reader,
  record,
  text,
  yes,
} from '#server/read'
import { goneFrom, seenBy } from '#server/servers'
import { askedNow, drawInPlace, keepOfNow, watchRecords } from '#ui/renewal'
import { withCode } from './people'
import type { Perspective } from './sheet'

/** Here null is not the same as nothing: it locks the sheet. */
const moderationRating: Reader<string | number | null> = value =>
  value === null || typeof value === 'number' ? value : text(value)

const containerRow = record({
  Id: id,
  /** One of `containerTypes`. */
  Type: count,
  /** 2 while it waits for the user, 3 once the user has done their part. */
  Status: count,
  /** 0 goal setting, 1 the employee, 2 the manager, 3 the reviewer. */
  LevelId: count,
  APTemplateId: id,
  FrequencyCodeId: id,
  AssessmentYearId: id,
  CycleDescription: text,
  EmployeeCode: text,
  GoalForWhom: id,
  GoalForWhomName: text,
  ActorCode: text,
  ModerationRating: moderationRating,
  RespondentId: idOrZero,
  GoalContainerId: named(['GoalContainerId', 'Id'], id),
  allowedToSeeManagerScore: yes,
})
export const container = withCode(containerRow, ({ GoalForWhom, EmployeeCode }) => [
  GoalForWhom,
  EmployeeCode,
])

/** One step of one employee's goal sheet, as the lists show it to whoever takes that step. */
export type Container = Read<typeof container> & {
  reviseGoalAllowed?: boolean
  /** Opened only to be read, though it may wait for the user. */
  isView?: boolean
}

export const containerTypes = {
  setting: 1,
  approval: 2,
  evaluation: 3,
  competencies: 4,
  unlisted: 9,
} as const

declare global {
  interface SessionVars {
    /** The container that is open. Each opening makes a new record: hang on it what must end with it. */
    pmsCurrentGoalAttributes: Container
    /** The same record; it stays while a task is looked at. */
    selectGoalFrmDashbrd: Container
    /** The page from which it was opened. */
    pmsOpenedFrom: string
    /** What a list of goals hands to the page of one goal. Without `goalId` a goal is to be added. */
    selectedPerspectiveOptions: {
      model?: Perspective
      goalId?: Id
      isComplete?: boolean
      /** The goal opens with its fields to edit, once. */
      isToEdit?: boolean
      /** What is free in the perspective, for a page that doesn't load the sheet. */
      maxWeightage?: number
    }
    /** The list of containers that opens. */
    currentSelectedTab: 'pendingGoalsView' | 'completedGoalsView'
  }
}

/** The same whenever this step of this sheet is opened. */
export const stepName = (step: Container) =>
  [
    step.Type,
    step.APTemplateId,
    step.FrequencyCodeId,
    step.GoalForWhom,
    step.GoalContainerId,
    step.LevelId,
  ].join('/')

export const isDone = ({ Status }: Container) => Status === 3

/** Nothing changes any more once a moderation rating has been given. */
export const hasModerationRating = ({
  ModerationRating = '',
}: Partial<Pick<Container, 'ModerationRating'>>) => ModerationRating !== '' && ModerationRating !== 0

/** Only the first generation ends with its moderation rating; a later sheet has its `config`. */
export const isModerated = (container: Container) =>
  !('config' in container) && hasModerationRating(container)

export const isReadOnly = (container: Container) =>
  isDone(container) || !!container.isView || isModerated(container)

type Lists = () => Promise<Container[]>

const listsOf = new WeakMap<Container, Lists>()

/**
 * Makes a container the one that the next pages work on; nothing of the one before stays. `lists` asks anew for the lists
 * that it stands in.
 */
export function openContainer(chosen: Container, lists: Lists) {
  closeContainer()
  const opened = { ...chosen }
  listsOf.set(opened, lists)
  sessionVars.pmsCurrentGoalAttributes = sessionVars.selectGoalFrmDashbrd = opened
  sessionVars.pmsOpenedFrom = sessionVars.currentPage
}

/** The competencies of the same person and cycle, where they wait for the user. */
export const assessmentOf = async (evaluation: Container) =>
  (await listsOf.get(evaluation)?.())?.find(
    row =>
      row.Type === containerTypes.competencies &&
      !isReadOnly(row) &&
      row.LevelId === evaluation.LevelId &&
      isSameId(row.GoalForWhom, evaluation.GoalForWhom) &&
      isSameId(row.APTemplateId, evaluation.APTemplateId) &&
      isSameId(row.FrequencyCodeId, evaluation.FrequencyCodeId),
  )

/** For what hands a step on: it waits no more then. */
export const endsStep = (step: Container) =>
  seenBy(async () => {
    const rows = (await listsOf.get(step)?.()) ?? []
    const isWaiting = rows.some(row => stepName(row) === stepName(step) && row.Status === step.Status)
    return isWaiting ? false : goneFrom(rows)
  })

/** For the decision on one goal, which shows in its status on the sheet. */
export const decidesGoal = (isReturned: boolean, statusOf: () => Promise<string | undefined>) =>
  seenBy(async () => {
    const status = (await statusOf())?.toLowerCase()
    const [wanted, other] = isReturned ? ['rejected', 'approved'] : ['approved', 'rejected']
    return status && status !== other ? status === wanted : undefined
  })

/** The user may be done with the step elsewhere by now. */
export function keepStepOfNow(host: AnyView, step: Container) {
  const part = {
    askedAt: askedNow(),
    async renew(isHeld: () => boolean) {
      const isChanged = watchRecords(step)
      const lists = listsOf.get(step)
      const rows = await lists?.().catch(() => undefined)
      if (!rows || isHeld() || isChanged()) return
      part.askedAt = askedNow()
      const known = rows.find(row => stepName(row) === stepName(step)) ?? { Status: 3 }
      if (known.Status !== step.Status) dropEntered(host)
      Object.assign(step, known)
      drawInPlace(host)
    },
  }
  keepOfNow(host, part)
}

/** For the pages above the sheets: no sheet is open there, and so none is locked. */
export function closeContainer() {
  sessionVars.pmsCurrentGoalAttributes = undefined
  sessionVars.selectGoalFrmDashbrd = undefined
  sessionVars.selectedPerspectiveOptions = undefined
}

const lists = {
  newGoalPanel: 'newGoalPanel',
  pmsMainGoalsList: 'pmsGoalsMainList',
  pmsV3dashboard: 'pmsV3dashboard',
  pmsV3GoalList: 'pmsV3NewGoalPanel',
}

export type ContainerList = keyof typeof lists

/** Leaves a container's page for a list of containers, so that "back" doesn't lead into it again. */
export function leaveFor(list: ContainerList) {
  if (sessionVars.selectGoalFrmDashbrd && sessionVars.pmsOpenedFrom === lists[list]) history.back()
  else navigate(list, { replace: true })
}

/** The open container, for a page that works on it. */
export function openedContainer(host: AnyView) {
  const open = sessionVars.selectGoalFrmDashbrd
  sessionVars.pmsCurrentGoalAttributes = open
  if (open) keepStepOfNow(host, open)
  return open
}

const sameSheet = ['EmployeeCode', 'FrequencyCodeId', 'CycleDescription', 'Id', 'APTemplateId'] as const

/** One's own sent sheet can be taken back until its evaluation stands among the completed containers. */
export const reviseGoalAllowed = (own: Container, completed: Container[]) =>
  own.Type === containerTypes.setting &&
  !completed.some(
    other => other.Type === containerTypes.evaluation && sameSheet.every(name => other[name] === own[name]),
  )
