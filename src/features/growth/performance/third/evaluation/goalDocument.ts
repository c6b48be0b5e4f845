import { textMessages } from '#base/texts'
import { alert, confirm } from '#frame/popups'
import { type AnyView, t } from '#frame/view'
import type { Id } from '#server/read'
import { type Attachment, Attachments } from '#ui/attachments'
import { pmsFile, uploadTo } from '../../shared/files'

/** How a server ties a stored file to a goal, and unties it. */
interface Keeper {
  /** Gives the document's id. */
  add: (fileName: string) => Promise<Id>
  remove: (documentId: Id) => Promise<unknown>
}

export const notDeleted = 'Error in document delete, please try again'

export const goalAttachment = (documentId: Id, fileName: string): Attachment<Id> => ({
  ...pmsFile('GOAL', fileName),
  data: documentId,
})

/** A goal's one document of evidence, which is stored and deleted at once. */
export function goalDocument(host: AnyView, { add, remove }: Keeper) {
  const title = t(textMessages.messageTitle.ohSnapTitle)
  const files: Attachments<Id> = new Attachments(host, async file => add(await uploadTo('GOAL')(file)), {
    label: t('Attach a document'),
    async mayRemove({ data }) {
      if (!(await confirm({ title, message: t('Are you sure you want to delete file?') }))) return false
      await remove(data)
      alert({ title, message: t('Document Deleted Successfully') })
      return true
    },
    // It is stored already: nothing would be lost with the page.
    onChange: () => files.set(files.list),
  })
  return files
}
