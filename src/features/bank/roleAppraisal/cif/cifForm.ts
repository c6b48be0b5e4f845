/*
 * Holds the entry of one CIF row as strings, checks it with entryFaults and draws its four fields.
 * The owner must call start before the fields are shown, so that the entry fits the row or the
 * role at hand.
 */
import { type AnyView, html, t } from '#frame/view'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { numeric } from '#ui/numeric'
import { digits } from '#ui/typing'
import type { CifEntry, CifRole, CifRow } from './cif.server'
import { entryFaults } from './rules'

/** The form that adds a row to a role, or edits one. */
export class CifForm extends Form<CifEntry> {
  readonly #role: () => CifRole

  constructor(host: AnyView, role: () => CifRole, others: () => CifRow[]) {
    // The role and the other rows are asked for at every check, so it works on the present ones.
    // The parameter is used because the private field cannot be set before super returns.
    super(host, entryOf(), entry => entryFaults(entry, role(), others()))
    this.#role = role
  }

  /** A new customer is usually looked after for as long as the role lasts. */
  start(row?: CifRow) {
    const { roleStartDate: cifStartDate, roleEndDate: cifEndDate } = this.#role()
    // A given row fills the form with its own values; a new one gets the role's dates and leaves
    // number and percentage empty.
    this.reset(entryOf(row ?? { cifStartDate, cifEndDate }))
  }

  fields() {
    const days = { type: 'date', min: this.#role().roleStartDate, max: this.#role().roleEndDate } as const
    return html`
      ${field({ label: t('CIF number'), inputMode: 'numeric', typing: digits, ...this.bind('cifNumber') })}
      ${field({ label: t('Percentage'), inputMode: 'decimal', typing: numeric({ whole: 3 }), ...this.bind('percentage') })}
      ${field({ label: t('Start date'), ...days, ...this.bind('cifStartDate') })}
      ${field({ label: t('End date'), ...days, ...this.bind('cifEndDate') })}`
  }
}

/**
 * A missing percentage becomes an empty string and not the word undefined; 62.5 becomes 62.5 as
 * text.
 */
const entryOf = (row?: Partial<CifRow>): CifEntry => ({
  cifNumber: row?.cifNumber ?? '',
  percentage: String(row?.percentage ?? ''),
  cifStartDate: row?.cifStartDate ?? '',
  cifEndDate: row?.cifEndDate ?? '',
})
