/*
 * Draws a key result as a row whose slider opens a short check-in form beneath it. While the form
 * is open its own figure sets the slider; otherwise the saved score does. Moving the slider goes
 * through quickCheckin and letting go through onRelease, and both first check whether this key
 * result may be checked in on. What was entered is then sent, discarded or carried over to the
 * full check-in page.
 */
import { dropEntered } from '#frame/entered'
import { afterNavigation } from '#frame/pages'
import { alert, mayDiscard } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { submitting } from '#ui/form'
import { checkReadable } from '#ui/sending'
import { CheckInForm, slider } from '../checkIn/checkInForm'
import { formButtons } from '../formPage'
import type { Okr } from '../okr.server'
import { okrButton, okrTitle } from '../parts'
import { mayCheckInOnChild } from '../rules'
import { openCheckIn, openEditor } from '../state'

interface Options {
  okr: Okr
  onOpen: (okr: Okr) => void
  onCheckedIn: () => unknown
}

/** A key result's row. Moving its slider opens a quick check-in. */
export default class OkrKeyResult extends View<Options> {
  @state() private isOpen = false

  private checkIn = new CheckInForm(this, sent => {
    // Shown at once: the new state may come late, or not at all.
    Object.assign(this.options.okr, sent)
    // Closing comes after the copying above, because the closed slider takes its figure from okr.
    this.closeQuickCheckin()
    this.options.onCheckedIn()
  })

  private get percentage() {
    return this.isOpen ? this.checkIn.percentage : this.options.okr.reviewedScore
  }

  /**
   * The first move starts the form from the key result with the new figure as its progress. Later
   * moves change the figure alone, since starting over would take no account of what else has been
   * entered.
   */
  private quickCheckin = (percentage: number) => {
    const { okr } = this.options
    // Nothing is said during the drag, which may call this many times; onRelease tells the reason
    // once.
    if (!mayCheckInOnChild(okr)) return
    if (this.isOpen) this.checkIn.moveTo(percentage)
    else this.checkIn.start(okr, { progress: String(percentage) })
    this.isOpen = true
  }

  private onRelease = async () => {
    if (!mayCheckInOnChild(this.options.okr)) {
      // Drawing anew puts the slider back.
      this.requestUpdate()
      return alert({ message: t('only last child okr can change the progress') })
    }
    // The form that the last move opened is in the page only after this update, so looking for it
    // earlier could find nothing.
    await this.updateComplete
    // The form's buttons may have opened below the bar.
    this.querySelector('form')?.scrollIntoView({ block: 'nearest' })
  }

  private closeQuickCheckin = () => {
    this.isOpen = false
  }

  /**
   * Closes the form only when mayDiscard agrees; otherwise it stays open with its entries.
   */
  private cancel = async () => (await mayDiscard(this)) && this.closeQuickCheckin()

  private navigateCheckIn = async () => {
    const { okr } = this.options
    // A closed form has nothing to carry over, so the full page starts from the key result alone.
    if (!this.isOpen) return openCheckIn(okr)
    if (!checkReadable(this)) return
    // Taken before the entries are dropped below, because both the full page and a possible return
    // to this form need them.
    const { entered } = this.checkIn
    openCheckIn(okr, entered)
    // The entries travel on with openCheckIn, so they must not hold up the navigation as if they
    // were about to be lost. Should the page stay after all, they are put back into the form.
    dropEntered(this)
    await afterNavigation()
    // The user has stayed for what another row holds.
    if (this.isConnected) this.checkIn.start(okr, entered)
  }

  private panel() {
    return html`<form class="form pb-2" novalidate @submit=${submitting(this.checkIn.updateCheckin)}>
      ${this.checkIn.fields()} ${formButtons(t('Update'), this.cancel)}
    </form>`
  }

  override render() {
    const { okr, onOpen } = this.options
    const navigateSubKRA = () => openEditor({ mode: 'subKeyResult', parent: okr })
    // The progress of one that has key results comes from them.
    const [label, checkIn] = okr.okRs.length
      ? [t('Check in on its key results'), () => onOpen(okr)]
      : [t('Check in'), this.navigateCheckIn]
    // The two rights are independent: a row can say that it is read only and still offer to add a
    // sub key result.
    return html`<article class="card" aria-label=${okrTitle(okr)}>
      ${okrButton(okr, onOpen)}
      <div class="px-3 pb-1">
        ${slider(this.percentage, this.quickCheckin, this.onRelease)} ${this.isOpen ? this.panel() : nothing}
        <div class="d-flex flex-wrap column-gap-3">
          ${
            okr.canEdit
              ? html`<button class="btn btn-link btn-sm px-0" @click=${checkIn}>
                  <i class="bi bi-check2-circle"></i>${label}
                </button>`
              : html`<small>${t('Read only')}</small>`
          }
          ${
            okr.canCreateKeyResult
              ? html`<button class="btn btn-link btn-sm px-0" @click=${navigateSubKRA}>
                  <i class="bi bi-plus-lg"></i>${t('Add sub key result')}
                </button>`
              : nothing
          }
        </div>
      </div>
    </article>`
  }
}
