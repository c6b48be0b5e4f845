import { now } from '#base/clock'
import type { saveDocument } from '#device/files'
import { alert } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { Following } from '#ui/following'
import { longList } from '#ui/longList'
import { profileCard } from '../card'
import { keptDocument } from '../form/documentField'
import { copyName } from '../form/documents'
import { OpenTab } from '../openTab'
import { getDocumentsDetails, getSasURL, type KeptDocument } from './documents.server'
import { type FileRow, fileRows } from './fileRows'

/** How long the addresses in the list can be read. */
const addressLife = 15 * 60_000

/**
 * What the phone's copy of a file is kept by: where it lies, without the signature, or else its name. The profile's
 * forms have another folder, where a file of that name is another one.
 */
const copyOf = ({ name, address }: FileRow) => address?.split('?')[0] ?? `documents/${copyName(name)}`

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
  private async take(file: FileRow, save: typeof saveDocument) {
    const link = await getSasURL(file.name)
    const address = file.address ? await this.readable(file) : link
    if (!address) return void alert({ title: t('File download error') })
    return save({ address, name: file.name })
  }

  /** The document's address as it can be read now. Its file's name won't do: another document may have one alike. */
  private async readable(file: FileRow) {
    if (!this.expired) return file.address
    await this.documents.load()
    const files = (this.documents.value ?? []).flatMap(fileRows).filter(({ name }) => name === file.name)
    const same = files.length > 1 ? files.find(one => copyOf(one) === copyOf(file)) : files[0]
    return same?.address
  }

  override render() {
    const cards = (documents: KeptDocument[]) =>
      longList(documents, one => this.card(one), { className: 'stack' })
    return html`<main class="app-main">
      ${profileCard({ hasPfIndex: true })}
      ${this.tab.show(() => this.documents.show(cards, { empty: { title: t('No data found') } }))}
    </main>`
  }

  private card(document: KeptDocument) {
    const { type, uploadedOn, name, description } = document
    return html`<section class="card card-body gap-2" aria-label=${name || type || nothing}>
      ${facts(
        { Type: type, 'Updated On': dayText(uploadedOn) || uploadedOn, Name: name, Description: description },
        { missing: t('Not given'), isInPairs: true },
      )}
      ${fileRows(document).map(file => keptDocument(file.name, copyOf(file), save => this.take(file, save)))}
    </section>`
  }
}
