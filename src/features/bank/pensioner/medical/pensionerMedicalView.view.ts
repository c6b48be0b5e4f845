/*
 * Lists the ways to medical help: the emergency sheet, a row for each health policy and, where
 * `onOrgan` is given, organ donation and a link to the policies' page. Whether `onOrgan` is there
 * also travels to the policy popup as `leadsOn`, which decides if that popup offers enrolment.
 */
import { showPopup } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { actionRow } from '#ui/actionRow'
import { icon } from '#ui/icon'
import { type PolicyType, policies } from './policies'

const openHelp = () => showPopup('pensionerMedicalHelpPopup')

/**
 * Rows follow the order of the keys in `policies`. A policy without its own `row` text falls back
 * to its summary, as "Additional cover for large bills" does.
 */
const policyRows = (leadsOn: boolean) =>
  Object.entries(policies).map(([type, { title, summary, row = summary }]) =>
    actionRow(icon('shield-plus'), title, row, () =>
      showPopup('pensionerPolicyPopup', { type: type as PolicyType, leadsOn }),
    ),
  )

/** Only the dashboard gives `onOrgan`, and only there the view leads to organ donation and to the policies' page. */
export default class MedicalOptions extends View<{ onOrgan?: () => void }> {
  override render() {
    const { onOrgan } = this.options
    return html`<div class="stack">
      <div class="list-group">
        ${actionRow(icon('hospital'), 'Medical emergency', 'Hospitals and nodal officers', openHelp)}
        ${policyRows(!!onOrgan)}
        ${onOrgan ? actionRow(icon('heart'), 'Organ donation', 'Learn about it, and pledge', onOrgan) : nothing}
      </div>
      ${
        onOrgan
          ? html`<a class="btn btn-primary" href="#ambraCareLayout">${t('Health Care Services')}</a>`
          : nothing
      }
    </div>`
  }
}
