/*
 * Lists the saved entries with a tick box each and closes with the ticked ones. The selection is
 * set up once in init; after that the boxes change it and render reads it.
 */
import { lossUnder } from '#frame/unsent'
import { html, nothing, t, View } from '#frame/view'
import { tick } from '#ui/field'
import { Selection } from '#ui/selection'
import { sheet } from '#ui/sheet'
import type { ProofEntry } from '../records'
import { proofEntries } from './entryList'

interface Options {
  entries: ProofEntry[]
  isNewUnsaved: boolean
}

/** What is about to go in a batch; gives the entries that the user goes on with. */
export default class BatchPreview extends View<Options, ProofEntry[]> {
  private chosen = new Selection<ProofEntry>(this, ({ ProofEntryId }) => ProofEntryId)

  override init() {
    const { entries } = this.options
    // Entries with a document are ticked at the start: of three entries with two documents, two
    // are ticked. If none has a document, all are ticked, so the sheet does not open with a
    // disabled button.
    const proved = entries.filter(({ File_Path }) => File_Path)
    // The others can wait for their document.
    this.chosen.choose(proved.length ? proved : entries)
  }

  private submitBox = (entry: ProofEntry) =>
    tick({
      label: t('Submit'),
      isOn: this.chosen.has(entry),
      onChange: isOn => this.chosen.set(entry, isOn),
    })

  /**
   * Filtering the entries keeps the result in list order, whatever the order of ticking. With none
   * ticked, the user can't continue.
   */
  override render() {
    const { entries, isNewUnsaved } = this.options
    const chosen = entries.filter(this.chosen.has)
    return sheet(this, {
      title: t('Batch preview'),
      body: html`
        ${
          isNewUnsaved
            ? html`<p class="box mb-2 bg-warning-subtle text-warning-emphasis">
                ${lossUnder(t('New proof'))}
              </p>`
            : nothing
        }
        ${proofEntries(entries, { isInset: true, controls: this.submitBox })}`,
      foot: html`<button class="btn btn-primary w-100" ?disabled=${!chosen.length} @click=${() => this.close(chosen)}>
        ${t('Continue')}
      </button>`,
    })
  }
}
