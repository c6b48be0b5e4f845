/*
 * Keeps the discussion beneath objectives: paged reading, new comments with files, and deletion by
 * the author. A company's comments sit in one list, each tied to its objective. `okrOf` guards
 * reading and adding, `ownComment` guards deletion, and every change also adds an entry to the
 * store's activities.
 */
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { addressOf, keepFile, samples } from '#suite/files'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'
import { addActivity, nextId, type Okr, okrOf, okrsOf, sentTime } from './store'

interface Comment {
  id: number
  /**
   * The store's own object, so that comments can be matched to an objective by identity.
   */
  okr: Okr
  /**
   * Null when the comment consists of files only.
   */
  text: string | null
  author: Person
  time: number
  /**
   * `name` is shown to readers, while the address is built from `stored`.
   */
  files: { id: number; name: string; stored: string }[]
}

const sampleFiles = ['Downtime by loom.pdf', 'Service plan.pdf']

export const files = samples(...sampleFiles)

const remarks = [
  'How many hours did we lose?',
  'Fewer than the week before. Loom 4 still stops the most.',
  'Can maintenance take it on Saturday?',
  'Yes, the parts have come.',
  'Good. Please note the cause of every stop.',
]

function sampleThread(company: Company): Comment[] {
  const okr = okrsOf(company).find(({ title }) => title === 'Cut unplanned downtime')
  // The objective is found by its title, so without that title the company starts with no
  // comments.
  if (!okr) return []
  // Times rise with the index, from 315 hours ago at index 0 to 9 hours ago at index 34, which
  // gives the order the list needs.
  return Array.from({ length: 35 }, (_, index) => ({
    id: nextId(company),
    okr,
    text: `Stop ${index + 1}: ${remarks[index % remarks.length]}`,
    author: personOf(company, index % 2 ? 'E1001' : 'M1001'),
    time: company.now() - (35 - index) * 9 * 3_600_000,
    files: index === 33 ? sampleFiles.map(name => ({ id: nextId(company), name, stored: name })) : [],
  }))
}

/** Oldest first. */
const commentsOf = kept(sampleThread)

/**
 * The caller's test says which comment is meant, by its own id or by a file in it, so both
 * deletions share one check of the author.
 */
function ownComment({ company, person }: Asking, isIt: (comment: Comment) => boolean) {
  const comment = commentsOf(company).find(isIt) ?? refuse('There is no such comment.')
  return comment.author === person ? comment : refuse('This comment is not yours.')
}

export const microService: Answers['microService'] = {
  /** Newest first. */
  getOkrComments(asking) {
    const { company, query } = asking
    const okr = okrOf(asking, query.OkrId)
    const [page, size] = [Number(query.PageIndex), Number(query.PageSize)]
    // `filter` makes a new array, so reversing it leaves the kept list alone. It is reversed
    // before the slice so that page 1 holds the newest.
    return commentsOf(company)
      .filter(comment => comment.okr === okr)
      .reverse()
      .slice((page - 1) * size, page * size)
      .map(({ id, text, author, time, files }) => ({
        commentId: id,
        comment: text,
        employeeCode: author.code,
        employeeName: nameOf(author),
        employeePhoto: author.photo || null,
        createdOn: sentTime(time),
        attachments: files.length
          ? files.map(file => ({
              attachmentId: String(file.id),
              fileName: file.name,
              fileUrl: addressOf(file.stored),
            }))
          : null,
      }))
  },

  addOkrComment(asking) {
    const { suite, company, person, body } = asking
    const okr = okrOf(asking, body.okrId)
    // The body may hold no file, one file or several; wrapping and flattening gives an array in
    // each case.
    const sent: File[] = [body.files ?? []].flat()
    if (!body.comment && !sent.length) refuse('A comment needs a text or a file.')
    commentsOf(company).push({
      id: nextId(company),
      okr,
      text: body.comment || null,
      author: person,
      time: company.now(),
      files: sent.map(file => ({ id: nextId(company), name: file.name, stored: keepFile(suite, file) })),
    })
    addActivity(asking, okr, 'Commented')
  },

  deleteOkrComment(asking) {
    const comment = ownComment(asking, ({ id }) => id === asking.body.commentId)
    const comments = commentsOf(asking.company)
    // The kept array itself must shrink; a filtered copy would leave the comment in place for the
    // next request.
    comments.splice(comments.indexOf(comment), 1)
    addActivity(asking, comment.okr, 'Deleted a comment')
  },

  deleteOkrAttachment(asking) {
    const isIt = ({ id }: { id: number }) => id === asking.body.attachmentId
    const comment = ownComment(asking, ({ files }) => files.some(isIt))
    comment.files = comment.files.filter(file => !isIt(file))
    addActivity(asking, comment.okr, 'Deleted a file')
  },
}
