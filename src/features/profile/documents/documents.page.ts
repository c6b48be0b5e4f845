import { openFile, saveAndOpen, saveDocument } from '#device/files'
import { alert } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { now } from '#server/clock'
import { facts } from '#ui/facts'
import { Following } from '#ui/following'
import { profileCard } from '../card'
import { keptDocument } from '../form/documentField'
import { copyName, keepCopy, localCopies } from '../form/documents'
import { OpenTab } from '../openTab'
import { getDocumentsDetails, getSasURL, type KeptDocument } from './documents.server'
import { type FileRow, fileRows } from './fileRows'

declare global {
  interface Pages {
    documents: Documents
  }
}

/** How long the addresses in the list can be read. */
const addressLife = 15 * 60_000

/** The documents that the company keeps for the employee. */
export default class Documents extends View {
  private listedAt = 0
  private tab = new OpenTab(this, 'documents')
  private documents = new Following(
    this,
    () => this.tab.value,
    async ({ role }) => {
      const documents = await getDocumentsDetails(role)
      this.listedAt = now()
      return documents
    },
  )

  private get expired() {
    return now() - this.listedAt >= addressLife
  }

  /** Gives where the file lies now; nothing after a failure, which is told. */
  private async downloadDoc({ name, address: own }: FileRow, save: typeof saveDocument) {
    const link = await getSasURL(name)
    const address = own && !this.expired ? own : link
    if (!address) return void alert({ title: t('File download error') })
    const path = await save({ address, name })
    if (path) keepCopy(copyName(name), path)
    return path
  }

  private async viewDocument(file: FileRow) {
    const path = localCopies()[copyName(file.name)] ?? (await this.downloadDoc(file, saveDocument))
    if (path) await openFile(path, file.name)
  }

  override render() {
    const cards = (documents: KeptDocument[]) =>
      html`<div class="stack">${documents.map(one => this.card(one))}</div>`
    return html`<main class="app-main">
      ${profileCard({ hasPfIndex: true })}
      ${this.tab.show(() => this.documents.show(cards, { empty: { title: t('No data found') } }))}
    </main>`
  }

  private card(document: KeptDocument) {
    const { type, uploadedOn, name, description } = document
    return html`<section class="card card-body gap-2" aria-label=${name || type || nothing}>
      ${facts(
        { Type: type, 'Updated On': uploadedOn, Name: name, Description: description },
        { missing: '--', isInPairs: true },
      )}
      ${fileRows(document).map(file =>
        keptDocument(file.name, {
          download: () => this.downloadDoc(file, saveAndOpen),
          view: () => this.viewDocument(file),
        }),
      )}
    </section>`
  }
}
