/*
 * Asks the user to agree to a change of a ticket, with present and proposed values side by side.
 * Submit closes with true, Cancel without a value.
 */
import { html, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import type { Proposal } from './proposal'

/** Sets what a ticket has beside what it is to get; gives true where the user agrees. */
export default class ElvorareassignPopup extends View<Proposal, boolean> {
  override className = 'modal show d-block'

  override render() {
    const { question, changes } = this.options
    // Gives the dialog the same name for screen readers as its visible heading.
    this.ariaLabel = t(question)
    // Two rows for each change, current first: two changes give four rows, which `isInPairs`
    // relies on.
    const pairs = changes.flatMap(({ name, current, proposed }) => [
      [`${t('Current')} ${t(name)}`, current],
      [`${t('Proposed')} ${t(name)}`, proposed],
    ])
    return html`<div class="modal-dialog modal-dialog-centered">
      <div class="modal-content">
        <div class="modal-body">
          <h2 class="mb-3">${t(question)}</h2>
          ${facts(pairs, { isInPairs: true, missing: '–' })}
        </div>
        <div class="modal-footer">
          <button class="btn btn-light" @click=${() => this.close()}>${t('Cancel')}</button>
          <button class="btn btn-primary" @click=${() => this.close(true)}>${t('Submit')}</button>
        </div>
      </div>
    </div>`
  }
}
