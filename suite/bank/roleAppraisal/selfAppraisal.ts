/*
 * Lets the holder of a role answer a fixed set of questions about it, attach one file and submit
 * the whole. Answers live in one object per role, which appraisalOf hands out and the saving
 * handlers change in place. Reading needs no more than being the holder, whereas each change goes
 * through draftOf. Once isFinalize is set, draftOf refuses, so submitting is the last change.
 */
import { addressOf, keepFile } from '#suite/files'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { changeable, midnight, onPage, type Role, requestedRole, rolesAs } from './roles'

/**
 * Not in the order of seqNo, and sent out as they stand. Question 4 is mandatory but not
 * applicable, so its answer is not demanded on submitting.
 */
const questions = [
  {
    questionId: 3,
    seqNo: 3,
    question: 'What training would help you?',
    isApplicable: true,
    isMandatory: false,
  },
  {
    questionId: 1,
    seqNo: 1,
    question: 'What did you achieve in this role?',
    isApplicable: true,
    isMandatory: true,
  },
  {
    questionId: 4,
    seqNo: 4,
    question: 'How did your overseas posting go?',
    isApplicable: false,
    isMandatory: true,
  },
  { questionId: 2, seqNo: 2, question: 'What held you back?', isApplicable: true, isMandatory: true },
]

interface SelfAppraisal {
  /** By the question's id. */
  responses: Record<number, string>
  isFinalize: boolean
  file?: { fileName: string; filePath: string }
}

/**
 * The handlers write into the returned object, so the same role has to yield the same object
 * again. An approved role starts out submitted.
 */
const appraisalOf = kept(
  ({ closure }: Role): SelfAppraisal =>
    closure === 'approved'
      ? {
          responses: { 1: 'I opened 240 accounts.', 2: 'Two months without a second counter.' },
          isFinalize: true,
        }
      : { responses: {}, isFinalize: false },
)

/**
 * Checks run from the outside in: the asker must hold the role, its year must be the current one,
 * and it must not be submitted yet.
 */
function draftOf(asking: Asking) {
  const appraisal = appraisalOf(changeable(asking.company, requestedRole(asking, 'holder')))
  return appraisal.isFinalize ? refuse('This self-appraisal is already submitted.') : appraisal
}

export const microService: Answers['microService'] = {
  getSelfAppraisalRoles: asking =>
    onPage(
      rolesAs(asking, 'holder').filter(({ assignedOn }) => assignedOn),
      asking.query,
    ).map(role => ({
      roleDescription: role.kind.name,
      startDate: midnight(role.from),
      endDate: midnight(role.to),
      isFinalize: appraisalOf(role).isFinalize,
      cdsRequestId: role.id,
    })),

  getSelfAppraisalQuesList(asking) {
    const { responses, file } = appraisalOf(requestedRole(asking, 'holder'))
    // The file is spread last, so its name and path replace the two nulls; without a file the
    // nulls stay.
    return {
      questions: questions.map(question => ({
        ...question,
        response: responses[question.questionId] ?? null,
      })),
      fileName: null,
      filePath: null,
      ...file,
    }
  },

  saveSelfAppraisal(asking) {
    const draft = draftOf(asking)
    const { isFinalize } = asking.body
    const sent: { questionId: string; response: string }[] = asking.body.responses
    const responses = Object.fromEntries(sent.map(({ questionId, response }) => [questionId, response]))
    // A draft may be saved with gaps; the check applies on submitting alone. An answer of blanks
    // counts as missing.
    if (
      isFinalize &&
      questions.some(one => one.isApplicable && one.isMandatory && !responses[one.questionId]?.trim())
    )
      refuse('Please answer all mandatory questions.')
    // The answers are replaced as a whole, so one that is not sent again is lost. The file is not
    // part of this assignment and stays.
    Object.assign(draft, { responses, isFinalize })
  },

  uploadSelfAppraisalFile(asking) {
    const draft = draftOf(asking)
    const { file } = asking.body
    if (!(file instanceof File)) return refuse('No file was sent.')
    draft.file = { fileName: file.name, filePath: addressOf(keepFile(asking.suite, file)) }
    return draft.file
  },

  deleteSelfAppraisalFile(asking) {
    draftOf(asking).file = undefined
  },
}
