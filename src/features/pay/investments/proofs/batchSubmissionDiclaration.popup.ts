/*
 * Supplies the wording and the sending step for an Agreement about a batch of proofs; the entries
 * come in through the popup's options.
 */
import { toastrMessage } from '#frame/toast'
import { t } from '#frame/view'
import { Agreement } from '../agreement'
import type { ProofEntry } from '../records'
import { submitBatch } from './proofs.server'

declare global {
  interface Popups {
    batchSubmissionDiclaration: BatchDeclaration
  }
}

/** Accepting it sends the entries as a batch. */
export default class BatchDeclaration extends Agreement<{ entries: ProofEntry[] }> {
  protected get wording() {
    return {
      title: t('Batch declaration'),
      paragraphs: [
        t(
          'I declare that these proofs are true copies, that the payments are my own and belong to this financial year, and that I have claimed them nowhere else.',
        ),
        t('I will show the originals when I am asked for them.'),
      ],
    }
  }

  /**
   * The message follows the awaited request, so a failed one shows no success and its error goes
   * on to the caller.
   */
  protected async send() {
    await submitBatch(this.options.entries)
    toastrMessage({ type: 'success', message: t('Batch submitted') })
  }
}
