/*
 * Loads a section's nomination types, then the nominees of each type, and draws a card for every
 * pair. All of it sits in `cards`, so there is one load for the whole section, and the popups'
 * `redrawAfter` repeats it in full before calling `onSaved`. If the types fail to load there are
 * no cards to draw, but failed nominees affect only the card of their own type.
 */
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { showPopup } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { pieChart } from '#ui/chart'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { pendingNotice } from '../../notice'
import type { SectionOptions } from '../../sectionPage'
import {
  getNominationDetails,
  getNominationMaster,
  type Nomination,
  type Nominee,
} from './nominations.server'

/**
 * The outcome for one type, so that a failure can be kept next to the lists that did arrive.
 */
type Nominees = PromiseSettledResult<Nominee[]>

/** A card for each type of nomination: its nominees' shares, with the ways to change them and to look back. */
export default class NominationDetails extends View<SectionOptions> {
  /** They show together, so that no card's buttons move when another's nominees come. */
  private cards = new Fetched(this, async () => {
    const { tab, section } = this.options
    // These ids and the role are copied into each nomination, since the later requests for
    // nominees, history and saving need them along with the type.
    const place = { tabId: tab.tabId, sectionId: section.sectionId, role: tab.role }
    const types = await getNominationMaster(place)
    const nominations = types.map((type): Nomination => ({ ...place, ...type }))
    // The requests run side by side and `allSettled` does not reject, so one failure leaves the
    // other lists usable. Its results keep the order of the input, which is why the index below
    // pairs each type with its own nominees.
    const nominees = await Promise.allSettled(nominations.map(getNominationDetails))
    return nominations.map((nomination, index) => ({ nomination, nominees: nominees[index]! }))
  })

  private async redrawAfter(popup: Promise<unknown>) {
    await popup
    // The section may have been left while the popup was open; an aborted signal ends the work
    // here.
    if (this.signal.aborted) return
    this.cards.load()
    this.options.onSaved?.()
  }

  /**
   * The button is disabled without an approval, so the assertion holds when this runs.
   */
  private change = (nomination: Nomination) =>
    this.redrawAfter(showPopup('applyNomination', { nomination, approval: this.options.approval! }))

  private onViewNominationHistory = (nomination: Nomination) =>
    this.redrawAfter(showPopup('viewNominationHistory', { nomination }))

  override render() {
    return this.cards.show(
      cards => html`<div class="stack">
        ${cards.map(({ nomination, nominees }) => this.card(nomination, nominees))}
      </div>`,
      { empty: { title: t('No data found') } },
    )
  }

  private card(nomination: Nomination, nominees: Nominees) {
    const name = t(nomination.description || 'Nomination')
    // Only a list that arrived empty makes the label 'Nominate'. After a failure it is not known
    // whether there are nominees, and the change button is left out altogether.
    const hasNone = nominees.status === 'fulfilled' && !nominees.value.length
    return html`<section class="card card-body form" aria-label=${name}>
      <h2>${name}</h2>
      ${nomination.isPending ? pendingNotice() : nothing} ${this.shares(name, nominees)}
      <div class="d-flex gap-2">
        <button class="btn btn-light flex-fill" @click=${() => this.onViewNominationHistory(nomination)}>
          <i class="bi bi-clock-history"></i>${t('History')}
        </button>
        ${
          nomination.isPending || sessionVars.viewProfile || nominees.status === 'rejected'
            ? nothing
            : html`<button
                class="btn btn-light flex-fill"
                ?disabled=${!this.options.approval}
                @click=${() => this.change(nomination)}
              >
                <i class="bi bi-pencil"></i>${t(hasNone ? 'Nominate' : 'Edit')}
              </button>`
        }
      </div>
    </section>`
  }

  private shares(label: string, nominees: Nominees) {
    if (nominees.status === 'rejected') {
      // Trying again from one card loads every type anew, because `load` belongs to `cards`;
      // meanwhile this card shows a loading row instead of the failure. The function is passed on
      // apart from its object, so it must not depend on being called as a method of `cards`.
      const { isLoading, load } = this.cards
      const failed = { error: nominees.reason, load }
      return isLoading ? loadingRows(1) : failedLine(failed, t('The nominees did not load'))
    }
    if (!nominees.value.length)
      return html`<p class="box mb-0">${t(textMessages.messages.noSavedNominations)}</p>`
    // The label falls back from name to relation to a dash, and a nominee without a share gets a
    // slice of 0.
    const slices = nominees.value.map(one => ({
      label: one.nameOfNominee || one.nominationRelation || '-',
      value: one.share?.toNumber() ?? 0,
    }))
    return pieChart({ label, slices })
  }
}
