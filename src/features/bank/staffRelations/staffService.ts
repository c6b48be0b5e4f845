import { getEmployeeCode } from '#base/identity'
import { t } from '#base/translate'
import { saveAndOpen } from '#device/files'
import { tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { apisController, type Query } from '#server/addresses'
import { aborted, isNone } from '#server/errors'
import { keptIfAny } from '#server/keptIfAny'
import { asIs, count, type Id, map, type Reader, record, text, whole } from '#server/read'
import { moment } from '#server/readDates'
import { needed } from '#server/reason'
import { type Asked, microService, type Request } from '#server/servers'

export const staffPageSize = 10

export const serverMoment = moment('YYYY-MM-DD')

const answer = whole(record({ code: count, message: text, data: asIs }))

/** Asks without a cover; the screen shows a failure in its place. "No Record found" is none, for a record too. */
export const read: Request<Query | undefined> = (key, query, reader, asked) =>
  microService
    .get(key, query, reader, {
      quiet: true,
      timeout: 20_000,
      fallback: 'Error while fetching data',
      ...asked,
    })
    .catch(error => {
      if (isNone(error) && /^no (records?|data) found\.?$/i.test(error.told)) return reader(undefined)
      throw error
    })

/** The details in which a change would show. Where they lack it, only the user can tell. */
export async function telling<T>(details: Promise<T>, tells: (details: T) => unknown) {
  const found = await details
  if (!tells(found)) throw aborted()
  return found
}

/** A list to choose from. */
export const master = <Key extends string, T, Wanted>(
  key: Key,
  query: Query | undefined,
  reader: Reader<T[], Wanted>,
) => keptIfAny(() => read(key, query, reader, needed))

/** Where a reply has its words for the user. */
type Place = 'data' | 'data.message' | 'message'

interface Words {
  done?: Place
  doneText?: string
  /** The first of them that holds any is told. */
  refused?: Place[]
  refusedText?: string
  again?: Asked['again']
}

/** Sends a change and tells how it went. Goes on only where the server has taken it. */
export async function sendStaffChange(key: string, body: object, words: Words = {}) {
  const {
    done = 'data.message',
    doneText = 'Data submitted successfully',
    refused = ['data.message', 'message'],
    refusedText = 'Error while submitting data',
    again,
  } = words
  const outcome = map(answer, ({ code, message, data }) => {
    const said = { data: text(data), 'data.message': answer(data).message, message }
    const refusal = refused.map(place => said[place]).find(Boolean) ?? refusedText
    return { isSaved: code === 1, message: code === 1 ? said[done] || doneText : refusal }
  })
  const reply = await microService.post(key, body, outcome, { anyCode: true, timeout: 35_000, again })
  if (reply.isSaved) return toastAlert(t(reply.message), 3000)
  await tell(reply.message)
  throw aborted()
}

/** Saves a case as the PDF that the server makes of it, and offers to open it. */
export const savePrint = (key: string, RequestNo: Id, name = 'download') =>
  saveAndOpen({
    address: apisController.address('_mService', key, { RequestNo }),
    name: `${getEmployeeCode()}_${name}.pdf`,
    hasToken: true,
  })
