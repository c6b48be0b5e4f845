import { alert, confirm } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { type AnyView, t } from '#frame/view'
import { type Attachment, Attachments } from '#ui/attachments'
import { storedFile, uploadTo } from '../../shared/files'

/** How a server ties a stored file to a goal, and unties it. */
interface Keeper {
  /** Gives the document's id. */
  add: (fileName: string) => Promise<string>
  remove: (documentId: string) => Promise<unknown>
}

export const notDeleted = 'Error in document delete, please try again'

export const storedDocument = (documentId: string, fileName: string): Attachment<string> => ({
  ...storedFile('GOAL', fileName),
  data: documentId,
})

/** A goal's one document of evidence, which is stored and deleted at once. */
export function goalDocument(host: AnyView, { add, remove }: Keeper) {
  const title = t(textMessages.messageTitle.ohSnapTitle)
  return new Attachments(host, async file => add(await uploadTo('GOAL')(file)), {
    label: t('Attach a document'),
    async mayRemove({ data }) {
      if (!(await confirm({ title, message: t('Are you sure you want to delete file?') }))) return false
      await remove(data)
      alert({ title, message: t('Document Deleted Successfully') })
      return true
    },
  })
}
