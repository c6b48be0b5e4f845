import { number, type Read, record, text } from '#server/read'

/** Everybody has one room, to which their messages are sent. */
export const roomOf = (company: string, employee: string) => `${company}_${employee}`.toLowerCase()

export const chatRecord = record({
  /** Empty in a typing signal. */
  msg: text,
  type: text,
  fromEmployeeCode: text,
  /** The receiver's room. */
  to: text,
  toName: text,
  /** Whatever the sender calls themselves. */
  fromName: text,
  /** The sender's room. */
  from: text,
  /** When it was written, in ms. */
  ts: number,
})
export type ChatRecord = Read<typeof chatRecord>

/** The other person of a conversation. */
export interface Partner {
  /** In lower case. */
  code: string
  /** The directory's; '' while it isn't known. */
  name: string
}

/** The sender's code, which the chat server has checked. */
export const senderOf = ({ fromEmployeeCode }: ChatRecord) => fromEmployeeCode.toLowerCase()

/** As one speaks of a colleague. */
export const withoutSalutation = (name: string) => name.replace(/^(Mrs?|Ms|Miss|Dr)\.? /i, '')

export const shownName = ({ code, name }: Partner) => withoutSalutation(name) || code.toUpperCase()
