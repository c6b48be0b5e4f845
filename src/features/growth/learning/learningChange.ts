import { aborted, ajaxErrorCall, refused } from '#server/errors'
import { asIs, optional, record, text, yes } from '#server/read'
import type { Asked, Request } from '#server/servers'
import { type FormFields, learningServerRequest } from './learning.server'

const outcome = record({ status: optional(yes), message: text, errorcode: text })

interface AskedOfChange extends Asked {
  /** A good reply may come without a `status`. */
  mayBeSilent?: boolean
}

/** Calls a function that changes something. Goes on only where its `status` says that it did; else the user is told. */
export const learningChange: Request<FormFields, AskedOfChange> = async (
  name,
  fields,
  reader,
  { mayBeSilent = false, ...asked } = {},
) => {
  const reply = await learningServerRequest(name, fields, asIs, asked)
  const { status = mayBeSilent, message, errorcode } = outcome(reply)
  // A refusal comes this far only where it says that an earlier try had done it.
  if (status || errorcode) return reader(reply)
  await ajaxErrorCall(refused(message))
  throw aborted()
}
