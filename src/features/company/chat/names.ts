import { joinNames } from '#base/lines'
import { type DirectoryEntry, findColleague } from '#ui/directory.server'
import { chatStore, type RecentChat } from './store'

// A message and an address can bear anybody's name: only the code of whoever writes is checked by the chat server.

export const fullName = ({ salutation, name }: DirectoryEntry) => joinNames(salutation, name)

/** What the directory calls a colleague, which their chat keeps; '' where it doesn't know the code. */
export async function directoryName(code: string) {
  const store = chatStore()
  const found = await findColleague(code)
  const name = found ? fullName(found) : ''
  if (name) await store.rename({ code, name }).catch(console.warn)
  return name
}

/** The same for what can't wait until somebody looks at it. */
export const nameAtOnce = async (code: string) =>
  (await chatStore()
    .nameOf(code)
    .catch(() => '')) || directoryName(code)

/** Asks for the names of those who have only written. */
export async function findNames(chats: RecentChat[]) {
  for (const { code, name } of chats) if (!name) await directoryName(code)
}
