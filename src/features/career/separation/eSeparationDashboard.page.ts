/*
 * Draws the start page of a separation: the employee, tiles to the other pages, the main dates,
 * the letters, the remarks and who decides. One set of details feeds all the parts, while the
 * configuration arrives separately and governs the tiles, the letters and, outside a review, the
 * remarks. The parts therefore have to cope with a configuration that is still loading. In a
 * review the tiles are left out and the remarks are shown at once.
 */
import { sessionVars } from '#base/vars'
import { html, nothing, t } from '#frame/view'
import { isSameId } from '#server/read'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { icon } from '#ui/icon'
import { section } from '#ui/section'
import { coming } from '#ui/states'
import { fitted } from '#ui/tiles'
import { openSeparation } from './flow'
import { recordFile, separationFields } from './form/fields'
import { letterControl } from './letters'
import { employeeFacts, employeeRow, unknownSeparation } from './parts'
import { remarksPanel } from './remarks'
import type { SeparationDetails } from './separation.server'
import { SeparationPage } from './separationPage'

function separationFacts({ fieldData: stored, separationTypes }: SeparationDetails) {
  // Any falsy id counts as no separation, so the lookups below run only for a stored one.
  if (!stored.id) return html`<p class="mb-0">${t('No separation is under way.')}</p>`
  // The name stays undefined if no type has the stored id, and the date is then labelled as one of
  // resignation. "Voluntary Resignation" gets the same label, "Retirement" gets "Date of notice".
  const type = separationTypes.find(({ id }) => isSameId(id, stored.separationType))?.name
  // Who retires or is dismissed has not resigned.
  const first = !type || /resign/i.test(type) ? 'Date of resignation' : 'Date of notice'
  return facts(
    {
      'Separation type': type,
      'Notice period in days': stored.noticePeriod,
      [first]: dayText(stored.dateOfResignation),
      'Last working day': dayText(stored.lastWorkingDay),
      'Days to be served': stored.noticeDaysToBeServed,
      'Days to be recovered': stored.noticeDaysToBeRecovered,
    },
    { isInPairs: true },
  )
}

/** The employee, where the separation stands, and the ways to its other pages. */
export default class SeparationDashboard extends SeparationPage {
  protected readonly viewLabel = 'e-Sep-Dashboard'

  private openResignForm = () => this.open('eResignationForm')

  /** HR follows the resignation of somebody else, and can take it back. */
  private mayRevoke({ fieldData }: SeparationDetails) {
    // All three have to hold: the user acts for somebody else, a separation is stored, and the
    // session carries exactly 'Y'. A session without a navigation object gives undefined, and so
    // no tile.
    return (
      this.flow.kind === 'initiate' &&
      !!fieldData.id &&
      sessionVars.pageNavigationObject?.EResignHRCall === 'Y'
    )
  }

  /**
   * The employee's code goes into the address, so the revoke form opens for the same person and
   * not for the user.
   */
  private openRevoke = () =>
    openSeparation({ kind: 'hrRevoke', id: this.employeeCode }, 'eSeparationHrRevokeForm')

  private tiles(details: SeparationDetails) {
    // The tabs depend on the configuration, so a placeholder stands here until it has loaded.
    if (this.configuration.isLoading) return coming
    return html`<nav class="tiles" ${fitted} style="--columns: 3" aria-label=${t('Separation')}>
      ${this.tabsBeside('eResignDashboard', details).map(
        ({ address, label, icon: picture }) =>
          html`<button class="tile border-0" @click=${() => this.open(address)}>${picture}${t(label)}</button>`,
      )}
      ${
        this.mayRevoke(details)
          ? html`<button class="tile border-0" @click=${this.openRevoke}>${icon('arrow-counterclockwise')}${t('HR Revoke')}</button>`
          : nothing
      }
    </nav>`
  }

  /** The employee reads them where the company shows the steps that they belong to. */
  private showsRemarks(details: SeparationDetails) {
    if (this.isReview) return true
    // While the configuration loads there are no tabs to search, so the remarks stay hidden until
    // it is known that the step is shown.
    const tabs = this.configuration.isLoading ? [] : this.tabsBeside('eResignDashboard', details)
    return tabs.some(({ address }) => address === 'eResignTransactionDetails')
  }

  /** They stand in the form, too, below all that was filed. */
  private letters({ fieldData }: SeparationDetails) {
    // flatMap lets a field yield one control or none. A field of another type, or a letter without
    // a stored file, gives an empty list and vanishes; three letter fields with one file make one
    // control. Without a configuration there are no fields at all.
    const letters = separationFields(this.configuration.value?.fields ?? []).flatMap(field => {
      const letter = field.fieldType === 'letter' && recordFile(field, fieldData)
      return letter ? [letterControl(this, t(field.label), letter)] : []
    })
    // The heading depends on the controls that were found and not on the fields, so it never
    // stands above an empty card.
    return letters.length
      ? section({ title: t('Letters') }, html`<div class="card card-body stack">${letters}</div>`)
      : nothing
  }

  protected content(details: SeparationDetails) {
    // Only the first message is shown. An empty list gives undefined, and the box is left out.
    const [message] = details.errorList
    return html`
      <div class="card">
        ${employeeRow(details)}
        <div class="card-body pt-1">${facts(employeeFacts(details), { isInPairs: true })}</div>
      </div>
      ${message ? html`<p class="box py-2 bg-warning-subtle text-warning-emphasis">${message}</p>` : nothing}
      ${this.isReview ? nothing : this.tiles(details)}`
  }

  /** It stands also where the other pages are closed. */
  protected override page(details: SeparationDetails) {
    // The same form opens either way; the label only tells whether something is stored already.
    const all = { label: t(details.fieldData.id ? 'View form' : 'Open form'), onClick: this.openResignForm }
    // An undefined id differs here from an empty one. Undefined leads to unknownSeparation, with
    // no facts and no button to the form; a defined but falsy id goes on to separationFacts, which
    // says that none is under way.
    return html`
      <div class="stack">${this.content(details)}</div>
      ${
        details.fieldData.id === undefined
          ? unknownSeparation(this.details)
          : section(
              { title: t('Separation details'), all },
              html`<div class="card card-body">${separationFacts(details)}</div>`,
            )
      }
      ${this.letters(details)} ${this.showsRemarks(details) ? remarksPanel(this, details) : nothing} ${this.approvalPath(details)}`
  }
}
