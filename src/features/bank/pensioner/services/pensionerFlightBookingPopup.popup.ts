/*
 * Leads a pensioner from the booking's terms to the agencies. If the consent passed in is already
 * given, the agencies are listed at once. Otherwise the notes are fetched, each becomes a
 * statement to tick, and the button stays disabled until the declarations are made. Confirming
 * saves the ids of the notes and switches the same sheet to the agencies.
 */
import { openOutside } from '#device/browser'
import { confirm } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import { Declarations } from '#ui/declarations'
import { Following } from '#ui/following'
import { sheet } from '#ui/sheet'
import { emptyState } from '#ui/states'
import { type ConsentDetails, getConsentNoteList, saveBooking } from './services.server'

const agencyRow = ({ agencyName, webUrl }: ConsentDetails['agencies'][number]) =>
  webUrl
    ? html`<button class="btn btn-light justify-content-between text-start" @click=${() => openOutside(webUrl)}>
        ${agencyName}<i class="bi bi-box-arrow-up-right"></i>
      </button>`
    : html`<p class="box py-2"><span><b>${agencyName}</b><small>${t('Has no website')}</small></span></p>`

/** Asks for the pensioner's consent, and from then on leads to the agencies. */
export default class FlightBooking extends View<{ consentDetails: ConsentDetails }> {
  /**
   * The options keep the consent as it was when the popup opened, so a consent given here needs
   * its own state to change the view.
   */
  @state() private hasJustConsented = false
  private notes = new Following(this, () => !this.options.consentDetails.isConsentGiven, getConsentNoteList)
  /**
   * Before the notes arrive there is nothing to tick, so the list is empty.
   */
  private consents = new Declarations(this, () => this.notes.value?.map(({ note }) => note) ?? [])

  private confirmBooking = async () => {
    const question = {
      title: t('Confirm'),
      message: [
        t('Are you sure you want to confirm booking'),
        t('No flight is booked yet: you choose it with the agency.'),
      ].join('\n\n'),
      btnText: t('Choose an agency'),
    }
    // Declining the question leaves the ticks and the server untouched.
    if (!(await confirm(question))) return
    // The notes are present by now, since the button that leads here is enabled by ticking them.
    await saveBooking(this.notes.value!.map(({ noteId }) => noteId))
    // Comes after the awaited save, so a save that throws leaves the pensioner at the statements
    // instead of showing a consent that wasn't recorded.
    this.hasJustConsented = true
  }

  override render() {
    const title = t('Flight booking')
    const { isConsentGiven, agencies } = this.options.consentDetails
    if (isConsentGiven || this.hasJustConsented)
      return sheet(this, {
        title,
        body: html`<div class="stack">
          <p class="mb-1" role="status">${t('Your consent is recorded. Book your flight with one of these agencies.')}</p>
          ${agencies.length ? agencies.map(agencyRow) : emptyState({ title: t('No agency is listed yet') })}
        </div>`,
      })
    return sheet(this, {
      title,
      body: this.notes.show(
        () => html`<p>${t('Please tick each statement to continue.')}</p>${this.consents.show()}`,
        {
          empty: {
            title: t('Booking is not open'),
            text: t('The terms of the booking have not been published yet.'),
          },
        },
      ),
      foot: html`<button class="btn btn-primary w-100" ?disabled=${!this.consents.areMade} @click=${this.confirmBooking}>
        ${t('Agree and continue')}
      </button>`,
    })
  }
}
