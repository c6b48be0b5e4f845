import { aborted, ajaxErrorCall, RequestError } from '#server/errors'
import { asIs, type Reader, record, text, yes } from '#server/read'
import { type FormFields, learningServerRequest } from './learning.server'

const outcome = record({ status: yes, message: text })

/** Calls a function that changes something. Goes on only where its `status` says that it did; else the user is told. */
export async function learningChange<T>(name: string, fields: FormFields, reader: Reader<T>) {
  const reply = await learningServerRequest(name, fields, asIs)
  const { status, message } = outcome(reply)
  if (status) return reader(reply)
  await ajaxErrorCall(new RequestError(message, 200))
  throw aborted()
}
