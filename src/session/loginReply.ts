import {
  coreReply,
  dictionary,
  first,
  named,
  number,
  optional,
  type Read,
  type Reader,
  record,
  text,
} from '#server/read'

const identifying = record({ authToken: text, TokenValue: text, TeamCount: number })

/** Features read many a text of this record, some under names that differ only in case: all are kept. */
const loggedInUser: Reader<User> = row => ({ ...dictionary(optional(text))(row), ...identifying(row) })

/** The reply to every kind of login. Code 1: logged in, 2: asks for a confirmation, 3: for a one-time password. */
export const loginReply = coreReply({
  person: named('Table1', first(loggedInUser)),
  /** The page that the server wants to open first. */
  firstPage: named('Table2', first(record({ URL: text }))),
  /** Signs the user in again; absent where the company doesn't allow it. */
  kept: named('Table3', first(record({ SAuthToken: text }))),
  offered: named('Table4', first(dictionary(text))),
})
export type LoginReply = Read<typeof loginReply>

/** The login is accepted, and the reply holds what a session needs. */
export const isLoggedIn = ({ Code, person }: LoginReply) => Code === 1 && !!person?.authToken
