/*
 * Shows the user's own details, the way to other people's requests, the list of own requests and
 * the button to apply. Three fetches fill it independently, so the employee card, the count of
 * open requests and the leave to apply can each arrive or fail alone. After the apply popup, or a
 * change in the list, `reload` raises `revision` for the list and loads the children anew. The
 * button and the list thus keep in step with each other.
 */
import { getEmployeeName } from '#base/identity'
import { user } from '#base/user'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, state, t, View } from '#frame/view'
import { reasonIn } from '#server/reason'
import { checkRole } from '#session/roles'
import { actionRow } from '#ui/actionRow'
import { facts } from '#ui/facts'
import { icon } from '#ui/icon'
import { money } from '#ui/money'
import { avatar } from '#ui/person'
import { section } from '#ui/section'
import { beside, Fetched, failedLine } from '#ui/states'
import { getApproverTransactions } from './requests/requests.server'
import { underProcess } from './requests/statuses'
import { applyingFault } from './rules'
import {
  canApplyForScholarship,
  getDependantData,
  getEmployeeInformation,
  type ScholarshipDependant,
  type ScholarshipEmployee,
} from './scholarship.server'

function employeeFacts({ employeeId, salary, attributes, spouseDetail }: ScholarshipEmployee) {
  // Codes are compared in lower case, so `code` must be passed that way. A missing attribute gives
  // undefined.
  const unit = (code: string) =>
    attributes.find(({ attributeCode }) => attributeCode.toLowerCase() === code)?.attributeUnitDescription
  return facts(
    {
      'Employee ID': employeeId,
      Designation: unit('designation'),
      Branch: unit('branch'),
      Salary: money(salary),
      Spouse: spouseDetail.name,
    },
    { isInPairs: true },
  )
}

/** The user's children, and why the user can't apply for one of them. */
async function childrenToChooseFrom() {
  // Both answers are needed to decide, so they are asked for together; if either call rejects, the
  // whole fetch fails and the page shows its failure line.
  const [dependants, { data: isAllowed, message }] = await Promise.all([
    getDependantData(),
    canApplyForScholarship(),
  ])
  // Never empty, thanks to the fixed sentence, so a refusal can't be taken for an empty fault,
  // which would offer the button.
  const refusal = reasonIn(message) || 'You cannot apply for a scholarship at present.'
  // The server's no comes before the count of children. Where it says yes, two children with one
  // request between them give an empty fault, and two with two requests reach the limit.
  return { dependants, fault: isAllowed ? applyingFault(dependants) : refusal }
}

/** The applicant's details and requests. */
export default class Scholarship extends View {
  /**
   * Being state, a raise draws the page again and hands the list a new number.
   */
  @state() private revision = 0

  private employee = new Fetched(this, getEmployeeInformation)
  private dependants = new Fetched(this, childrenToChooseFrom)

  /** How many of others' requests are open, for those who decide on them. */
  private open = new Fetched(this, async () => {
    // Pensioners don't see the row that shows this count, so no request is made for them.
    if (checkRole(['pensioner'])) return 0
    const { totalCount } = await getApproverTransactions({ approvalStatus: underProcess, calendar: 0 }, 1)
    return totalCount
  })

  private reload = () => {
    // The popup may be closed after this page has gone; its aborted signal then stops the reload.
    if (this.signal.aborted) return
    this.revision++
    // A new or removed request changes how many children still have none, and with that whether
    // the user may apply.
    this.dependants.loadAnew()
  }

  private async showApplyScholarship(dependants: ScholarshipDependant[]) {
    // Waits until the popup is done and reloads whatever came of it, as its result is not looked
    // at.
    await showPopup('applyScholarship', { dependants })
    this.reload()
  }

  private employeeCard() {
    const name = getEmployeeName()
    return html`<section class="card card-body gap-3" aria-label=${t('My details')}>
      <div class="d-flex flex-wrap align-items-center gap-3">
        ${avatar(name, user?.EmployeePhoto, 'lg')}
        <div><h2>${name}</h2>${view('donorBadge', { asksAfresh: true })}</div>
      </div>
      ${beside(this.employee, employeeFacts, t('Your details did not load'))}
    </section>`
  }

  private applying() {
    const { dependants, fault } = this.dependants.value ?? {}
    // Draws neither button nor reason before the children are known; a failed load is told by the
    // line in `render`.
    if (!dependants) return nothing
    return html`<section class="app-actions">
      ${
        fault
          ? html`<p class="mb-0 text-center">${t(fault)}</p>`
          : html`<button class="btn btn-primary w-100" @click=${() => this.showApplyScholarship(dependants)}>${t('Apply')}</button>`
      }
    </section>`
  }

  override render() {
    const count = this.open.value
    // A count of 3 reads "3 under process". Zero, and a count that hasn't arrived or has failed,
    // fall back to the general line.
    const others = count ? t('{count} under process', { count }) : 'Scholarship requests from others'
    return html`
      <main class="app-main">
        <div class="stack">
          ${this.employeeCard()}
          ${
            checkRole(['pensioner'])
              ? nothing
              : html`<div class="list-group">
                  ${actionRow(icon('check2-square'), 'Approve/Reject Requests', others, () => navigate('approveRejectReq'))}
                </div>`
          }
          ${failedLine(this.dependants, t('Could not check whether you can apply'))}
        </div>
        ${section({ title: t('My requests') }, view('scholarshipListLayout', { revision: this.revision, onChange: this.reload }))}
      </main>
      ${this.applying()}`
  }
}
