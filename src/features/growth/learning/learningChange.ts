import { aborted, ajaxErrorCall, refused } from '#server/errors'
import { asIs, type Reader, record, text, yes } from '#server/read'
import type { Asked } from '#server/servers'
import { type FormFields, learningServerRequest } from './learning.server'

const outcome = record({ status: yes, message: text, errorcode: text })

/** Calls a function that changes something. Goes on only where its `status` says that it did; else the user is told. */
export async function learningChange<T>(name: string, fields: FormFields, reader: Reader<T>, asked?: Asked) {
  const isTaken = (reply: unknown) => outcome(reply).status
  const reply = await learningServerRequest(name, fields, asIs, { isTaken, ...asked })
  const { status, message, errorcode } = outcome(reply)
  // A refusal comes this far only where it says that an earlier try had done it.
  if (status || errorcode) return reader(reply)
  await ajaxErrorCall(refused(message))
  throw aborted()
}
