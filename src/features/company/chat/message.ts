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
  fromName: text,
  /** The sender's room. */
  from: text,
  /** When it was written, in ms. */
  ts: number,
})
export type ChatRecord = Read<typeof chatRecord>

/** The other person of a conversation; the code is in lower case. */
export interface Partner {
  code: string
  name: string
}

export const senderOf = ({ fromEmployeeCode, fromName }: ChatRecord): Partner => ({
  code: fromEmployeeCode.toLowerCase(),
  name: fromName,
})

/** As one speaks of a colleague. */
export const withoutSalutation = (name: string) => name.replace(/^(Mrs?|Ms|Miss|Dr)\.? /i, '')
