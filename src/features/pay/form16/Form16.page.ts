/*
 * Shows the tax certificate of a chosen financial year as a document to download, and below it the
 * tax returns where the company offers them. The years come from the server, and the choice held
 * in FinancialYears feeds both parts. At first the choice skips the running year: while
 * financialYear().year is 2026, "2026-2027" is passed over for the first year that starts
 * otherwise.
 */
import { financialYear } from '#base/days'
import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { track, trackView } from '#device/analytics'
import { idBanner } from '#features/account/identity/idBanner'
import { view } from '#frame/slot'
import { html, nothing, t, View } from '#frame/view'
import { savedDocument } from '#ui/savedDocument'
import { FinancialYears } from '../financialYears'
import { getTaxYears } from '../financialYears.server'
import { getForm16 } from './form16.server'

/** The year's tax certificate, and the returns filed with it. */
export default class Form16 extends View {
  // The running year has no certificate yet.
  private years = new FinancialYears(
    this,
    getTaxYears,
    ({ value }) => !value.startsWith(`${financialYear().year}`),
  )

  override init() {
    trackView('form16')
  }

  override render() {
    const { years } = this
    const empty = {
      icon: html`<i class="bi bi-file-earmark-text"></i>`,
      title: t('No Form 16 yet'),
      text: t('It appears here after your first financial year.'),
    }
    // Anything but "Y", a missing object included, hides the returns. They stand outside
    // years.show, so they can be drawn before the years have come, with an empty year and an empty
    // list.
    const canFile = sessionVars.pageNavigationObject?.tax2win === 'Y'
    return html`<main class="app-main stack">
      ${years.show(() => html`${years.select()} ${this.certificate(years.year)}`, { empty })}
      ${canFile ? view('taxReturns', { year: years.year, years: years.value ?? [] }) : nothing}
      ${idBanner()}
    </main>`
  }

  private certificate(year: string) {
    const message = `Form16 for year ${year}`
    // Year, employee and company are all in the name, which keeps the files apart:
    // form16-2025-2026-e1001-NEXT.pdf.
    return savedDocument(this, {
      name: `form16-${year}-${getEmployeeCode()}-${getCompanyCode()}.pdf`,
      // Passed as a function, so drawing the page does not itself ask the server for the
      // certificate.
      address: () => getForm16(year),
      title: t('Form 16'),
      detail: year,
      missingText: `${t('Form 16 is not available for')} ${year}`,
      savedText: `${t('Form 16 downloaded for')} ${year}`,
      accessText: textMessages.messages.provideStorageAccess,
      deletedText: t('Form 16 deleted'),
      onDelete: () => track('form16', 'delete', 'Mobile'),
      share: { message, subject: `${message} of ${getCompanyCode()}_${getEmployeeCode()}` },
      keepsButtons: true,
    })
  }
}
