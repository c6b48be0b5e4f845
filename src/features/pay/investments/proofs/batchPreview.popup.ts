import { lossUnder } from '#frame/unsent'
import { html, nothing, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import type { ProofEntry } from '../records'
import { proofEntries } from './entryList'

/** What is about to go in a batch; gives true where the user goes on. */
export default class BatchPreview extends View<{ entries: ProofEntry[]; isNewUnsaved: boolean }, boolean> {
  override render() {
    const { entries, isNewUnsaved } = this.options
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
        ${proofEntries(entries, { isInset: true })}`,
      foot: html`<button class="btn btn-primary w-100" @click=${() => this.close(true)}>${t('Continue')}</button>`,
    })
  }
}
