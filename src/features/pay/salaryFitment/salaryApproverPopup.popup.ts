/*
 * Shows an approver the salary offered to a candidate: the main figures, a folded break-up by
 * month and year, the remarks and the attached document. The read method fetches the data for the
 * approval record, and body draws what it returned.
 */
import { textMessages } from '#base/texts'
import { trackInitialized } from '#device/analytics'
import { openFile } from '#device/files'
import { noteSection } from '#features/approvals/approvalSheet'
import type { ApprovalRecord } from '#features/approvals/record'
import { RequestPopup, required } from '#features/approvals/requestPopup'
import { randomName } from '#frame/randomName'
import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { money } from '#ui/money'
import { table } from '#ui/table'
import { getSalaryFitmentDetails, type SalaryFitment } from './salaryFitment.server'

/** What a candidate is offered. */
export default class SalaryApproverPopup extends RequestPopup<SalaryFitment> {
  protected readonly heading = 'Salary Fitment'

  override init() {
    trackInitialized('Salary_fitment')
  }

  protected async read(record: ApprovalRecord) {
    // A missing fitment is caught here with a message, so body can take the record apart without
    // checking for it.
    return required(await getSalaryFitmentDetails(record), t(textMessages.messageTitle.noDataFetch))
  }

  /**
   * The percent sign is added only to a hike that is there and not 0, so a missing one does not
   * read "undefined %". The button for the document appears only when the reply carried one; as a
   * data address has no file name, a random one ending in .pdf is made at each click.
   */
  protected body({ salaryInfo: info, salaryBreakup, document }: SalaryFitment) {
    return html`
      ${facts({
        Candidate: info.CandidateName,
        'Current CTC': money(info.CurrentCTC),
        'Offered CTC': money(info.CTC),
        Hike: info.PercentageHike && `${info.PercentageHike} %`,
        'Gross salary': money(info.GrossSalary),
        'Variable pay': money(info.VariableAmount),
      })}
      ${fold(
        t('Salary break-up'),
        table({
          label: t('Salary break-up'),
          rows: salaryBreakup,
          columns: [
            { label: t('Component'), cell: row => row.component },
            { label: t('A month'), cell: row => money(row.monthly), isNumber: true },
            { label: t('A year'), cell: row => money(row.yearly), isNumber: true },
          ],
        }),
      )}
      ${noteSection(t('Deviation'), info.SalaryDeviationRemarks)} ${noteSection(t('Remark'), info.Remarks)}
      ${
        document
          ? html`<button class="btn btn-link" @click=${() => openFile(document, `${randomName()}.pdf`)}>
              <i class="bi bi-file-earmark-pdf"></i>${t('Download the fitment')}
            </button>`
          : nothing
      }`
  }
}
