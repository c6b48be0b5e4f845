import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import type { ProofEntry } from '../records'
import { entryList } from './entryList'

declare global {
  interface Popups {
    batchPreview: BatchPreview
  }
}

/** What is about to go in a batch; gives true where the user goes on. */
export default class BatchPreview extends View<{ entries: ProofEntry[] }, boolean> {
  override render() {
    return sheet(this, {
      title: t('Batch preview'),
      body: entryList(this.options.entries, { isInset: true }),
      foot: html`<button class="btn btn-primary w-100" @click=${() => this.close(true)}>${t('Continue')}</button>`,
    })
  }
}
