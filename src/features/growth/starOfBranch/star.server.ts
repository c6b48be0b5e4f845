/*
 * Makes the requests for the star of the branch: the categories, a month's stars, the employee
 * search, a nomination's details, and the two posts. Readers describe the replies, and the
 * exported types are derived from them, so a field changed in a reader changes for its users too.
 * The reads share the options in `asked`; the posts add the login fields to what the caller gives
 * and return the reply's `Message`.
 */
import { loginFields } from '#base/identity'
import { onceALogin } from '#base/once'
import { textMessages } from '#base/texts'
import { inWords, mayBeDone, refused } from '#server/errors'
import {
  coreReply,
  count,
  type Id,
  inside,
  list,
  map,
  optional,
  type Read,
  record,
  rowsWith,
  text,
} from '#server/read'
import { ask, coreService, harmless, quiet } from '#server/servers'

/**
 * Spread into the options of the reads, so that a single read can add its own, such as
 * `zeroIsNone` or a fallback text.
 */
const asked = { quiet: true, header: 'SETCOMMONREQUESTHEADER' } as const

const categories = rowsWith('categoryId', record({ categoryId: text, CategoryCode: text }))
export type StarCategory = Read<typeof categories>[number]

/** An empty list counts as a failure, so that it is asked for again. */
export const getNominationCategory = onceALogin(() => {
  const reader = record({ CategoryList: categories })
  return coreService.get('getNominationGategory', undefined, reader, asked).then(({ CategoryList }) => {
    if (!CategoryList.length) throw refused()
    return CategoryList
  })
})

/**
 * The fields that a star, a search result, a nominee and an opinion have in common. A field added
 * here is read in all four.
 */
const employee = { employeeCode: text, employeeName: text, department: text, employeePhoto: text }

const stars = rowsWith('employeeCode', record({ ...employee, branchName: text, categoryNames: list(text) }))

/** `month` is YYYY-MM. */
export function getEOMList(month: string) {
  // "2026-07" becomes the year 2026 and the month 7: turning the parts into numbers drops the
  // leading zero.
  const [year, monthNumber] = month.split('-').map(Number)
  const reader = inside('employeeOfTheMonthList', stars)
  return coreService.get('getEOMList', { monthNumber, year }, reader, { ...asked, zeroIsNone: true })
}

/**
 * Gives the rows the shorter names `code`, `name` and `photo`, so users of the search don't depend
 * on the server's field names.
 */
const branchEmployees = map(
  record({ employeeList: rowsWith('employeeCode', record(employee)) }),
  ({ employeeList }) =>
    employeeList.map(({ employeeCode, employeeName, department, employeePhoto }) => ({
      code: employeeCode,
      name: employeeName,
      department,
      photo: employeePhoto,
    })),
)

export const findBranchEmployees = (branchId: Id, searchText: string) =>
  coreService.get('getEOMEmployeeList', { branchId, searchText }, branchEmployees, {
    ...asked,
    zeroIsNone: true,
  })
export type BranchEmployee = Awaited<ReturnType<typeof findBranchEmployees>>[number]

/**
 * The values posted as `employeeOpinion`. The opinion form starts from 0, which is neither of
 * them.
 */
export const opinions = { agreed: 1, disagreed: 2 }

const opinion = record({ ...employee, employeeOpinion: count, employeeRemark: text, attachmentName: text })
export type Opinion = Read<typeof opinion>

/**
 * The person is optional, since a branch may have no nomination yet. Their categories come as one
 * text: "3| 5" is read as the ids "3" and "5". An empty text gives a list with one empty id, not
 * an empty list.
 */
const details = record({
  nominatedPersonDetails: optional(
    record({
      ...employee,
      nominatedCategory: map(text, ids => ids.split('|').map(id => id.trim())),
      remark: text,
      attachmentName: text,
    }),
  ),
  nominatedByCode: text,
  nominatedByName: text,
  loggedInEmployeeOpinion: opinion,
  otherPanelMembersOpinion: list(opinion),
})
export type StarNomination = Read<typeof details>

export const getNominationDetails = (branchId: Id) =>
  coreService.get('getRNRNominationDetails', { branchId }, details, {
    ...asked,
    fallback: 'Unable to fetch nomination details. Please try again',
  })

/** What the user says of one employee of a branch. */
interface Statement {
  branchId: Id
  employeeCode: string
  remark: string
  attachmentName: string
}

/**
 * Shared by both posts, which use nothing of the reply but its `Message`.
 */
const told = coreReply({})

/** `nominatedCategory` holds the categories' ids, joined by "|". */
export async function postNomination(nomination: Statement & { nominatedCategory: string }) {
  // Turns a failure into one with this fixed text and title.
  const inOwnWords = inWords(
    'Unable to fetch employee list, please try again.',
    textMessages.messageTitle.errorTitle,
  )
  // A function and not a promise, so that the request starts only when `ask` calls it. An error
  // that leaves open whether the nomination was made passes through unchanged; any other is
  // reworded.
  const send = () =>
    coreService
      .post('nominateEoM', { ...nomination, ...loginFields() }, told, { ...quiet, ...harmless })
      .catch(error => (mayBeDone(error) ? Promise.reject(error) : inOwnWords(error)))
  return (await ask(send)).Message
}

/**
 * Sends straight away, without `ask`. A failure rejects, and the caller deals with it.
 */
export const postOpinion = async (given: Statement & { employeeOpinion: number }) =>
  (await coreService.post('giveEoMOpinion', { ...given, ...loginFields() }, told, harmless)).Message
