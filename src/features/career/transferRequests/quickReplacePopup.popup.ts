/*
 * Records that one employee takes over from a manager. The form keeps two codes, which are looked
 * up in the loaded list of employees; once both are found they form `replacement`, and that pair
 * drives the reads of the details and of the waiting requests. The details decide whether saving
 * is possible. After a confirmation the pair is sent, and the popup closes with true, on which the
 * list of reportees loads again.
 */
import { dotted } from '#base/lines'
import { textMessages } from '#base/texts'
import { trackInitialized } from '#device/analytics'
import { recount } from '#features/approvals/decide'
import { confirm } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { searchSelect } from '#ui/searchList'
import { sheet } from '#ui/sheet'
import { Fetched, loadingRows } from '#ui/states'
import { toldOnFailure, transferPerson } from './pieces'
import {
  getEmployeesForReplacement,
  getManagerReplaceDetails,
  getPendingTransactionCount,
  type Person,
  quickReplaceManager,
  type ReplaceDetails,
} from './transferRequests.server'

const { messageTitle, messageSubject, transferMessages } = textMessages

const entryOf = ({ employeeCode, name, designation }: Person) => ({
  value: employeeCode,
  label: name || employeeCode,
  detail: dotted(employeeCode, designation),
})

/** Somebody takes over a manager's team and waiting requests; gives true once that is recorded. */
export default class QuickReplacePopup extends View<unknown, boolean> {
  override className = 'h-100'
  private form = new Form(this, { selectedEmployee: '', empCode: '' })
  private allEmpList = new Fetched(this, getEmployeesForReplacement)
  /**
   * Has nothing to ask while `replacement` is undefined. A failed read is told in a notice, unless
   * its signal was aborted by then.
   */
  private details = new Following(
    this,
    () => this.replacement,
    (replacement, signal) =>
      toldOnFailure(getManagerReplaceDetails(replacement), messageSubject.internalServerError, signal),
  )
  /**
   * Asked by the code of the manager who is replaced; who steps in plays no part in the count.
   */
  private pending = new Following(this, () => this.replacement?.EmpCode, getPendingTransactionCount)

  override init() {
    trackInitialized('Quick_replace')
  }

  private get employee() {
    return this.allEmpList.value?.find(
      ({ employeeCode }) => employeeCode === this.form.values.selectedEmployee,
    )
  }

  /**
   * Somebody whose `hasTeam` is missing stays in the list, as only an explicit false rules them
   * out. The chosen employee is left out by object identity, which works because both come from
   * the same loaded array.
   */
  private get managers() {
    return this.allEmpList.value?.filter(one => one.hasTeam !== false && one !== this.employee) ?? []
  }

  /**
   * The manager is looked up among `managers`, not the whole list. Choose A to replace B, then
   * change the employee to B: B is no longer among the managers, so the pair is undefined although
   * `empCode` still holds B's code.
   */
  private get replacement() {
    const manager = this.managers.find(({ employeeCode }) => employeeCode === this.form.values.empCode)
    return (
      this.employee && manager && { EmpCode: manager.employeeCode, EmployeeCode: this.employee.employeeCode }
    )
  }

  /**
   * Gives undefined where nothing stands in the way. The freeze comes first, since it holds
   * whoever steps in.
   */
  private obstacleIn({ quickReplaceManagerFreeze, allowToReplaceWithExistingManager }: ReplaceDetails) {
    if (quickReplaceManagerFreeze) return t('This manager cannot be replaced.')
    if (this.employee?.hasTeam && !allowToReplaceWithExistingManager)
      return t('Please choose somebody who does not lead a team yet.')
  }

  private askForConfirmation = async () => {
    // Taken before the question is asked, so what is sent is the pair that stood there at the tap.
    const { replacement } = this
    const question = { title: t(messageTitle.ohSnapTitle), message: t(transferMessages.replace_manager) }
    // The order matters: the question comes up only for a complete pair and a form that passes its
    // check.
    if (!replacement || !this.form.check() || !(await confirm(question))) return
    const message = await this.form.send(() => quickReplaceManager(replacement))
    toastrMessage({ type: 'success', message: t(message || 'The manager has been replaced.') })
    recount()
    this.close(true)
  }

  private handedOver = (details: ReplaceDetails) => {
    const { manager, team } = details
    const obstacle = this.obstacleIn(details)
    return html`<div>
      ${obstacle ? html`<p class="box" role="alert"><i class="bi bi-lock"></i>${obstacle}</p>` : nothing}
      ${manager ? html`<div class="item px-0">${transferPerson(manager)}</div>` : nothing}
      ${team.length ? fold(`${t('Team')} (${team.length})`, html`<p class="mb-0">${team.map(one => entryOf(one).label || t('Employee')).join(', ')}</p>`) : nothing}
    </div>`
  }

  /**
   * A count of 0 is shown as 0; the dash stands for a missing one.
   */
  private waitingRequests() {
    return fold(
      t('Waiting requests'),
      this.pending.show(
        rows =>
          rows.length
            ? facts(
                rows.map(row => [row.moduleName || t('Requests'), row.pendingCount ?? '-']),
                { isInPairs: true },
              )
            : html`<p>${t('None')}</p>`,
        { loading: () => loadingRows(1) },
      ),
    )
  }

  private choices = (all: Person[]) => {
    // The manager's field waits for an employee, because the choices in it depend on who that is.
    const { employee, form } = this
    return html`<div class="form">
      ${searchSelect({ label: t('Employee'), choices: all.map(entryOf), ...form.bind('selectedEmployee') })}
      ${
        employee
          ? html`<h2 class="mt-2">${t('Is {name} replacing someone ?', { name: entryOf(employee).label })}</h2>
              ${searchSelect({ label: t('Manager'), choices: this.managers.map(entryOf), ...form.bind('empCode') })}`
          : nothing
      }
      ${this.replacement ? html`<div>${this.details.show(this.handedOver)} ${this.waitingRequests()}</div>` : nothing}
    </div>`
  }

  override render() {
    // Save stays disabled until the details are there, since the obstacles can't be judged without
    // them.
    const { value } = this.details
    return sheet(this, {
      title: t('Replace manager'),
      body: this.allEmpList.show(this.choices, { empty: { title: t('No data found') } }),
      foot: html`<button class="btn btn-primary w-100" ?disabled=${!value || !!this.obstacleIn(value)} @click=${this.askForConfirmation}>
        ${t('Save')}
      </button>`,
    })
  }
}
