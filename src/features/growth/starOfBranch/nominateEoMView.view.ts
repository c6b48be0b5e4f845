/*
 * Collects an employee, categories, a remark and an optional picture, and sends them as one
 * nomination. The form holds the values and their faults, while the picture keeps its own data. On
 * submit the values are checked, the user confirms, and the server's answer goes to onSent, which
 * decides what follows.
 */
import { getEmployeeName } from '#base/identity'
import { oneAtATime } from '#base/oneAtATime'
import { colleagueField } from '#features/growth/rewards/colleagueField'
import { confirm, mayDiscard } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { facts } from '#ui/facts'
import { Form, submitting } from '#ui/form'
import { categoryBoxes, nominationPicture, remarkField } from './parts'
import { remarkLimit } from './rules'
import { type BranchEmployee, findBranchEmployees, postNomination, type StarCategory } from './star.server'

interface Options {
  branchId: Id
  categories: StarCategory[]
  onSent: (message: string) => unknown
  /** Given where the form takes the place of an earlier nomination. */
  onCancel?: () => void
}

interface Values {
  employee?: BranchEmployee
  categoryIds: string[]
  remark: string
}

/** Nominates the star of one branch. */
export default class NominateEoMView extends View<Options> {
  /**
   * Each rule gives a message, or something falsy where there is no fault. A remark of spaces
   * alone counts as missing, but its length is taken with the outer spaces, as the counter below
   * the field does.
   */
  private form = new Form<Values>(
    this,
    { categoryIds: [], remark: '' },
    ({ employee, categoryIds, remark }) => ({
      employee: !employee && 'Please choose an employee.',
      categoryIds: !categoryIds.length && 'Please choose at least one category.',
      remark: remark.trim()
        ? remark.length > remarkLimit && 'The remark is too long.'
        : 'Please enter a remark.',
    }),
  )
  private picture = nominationPicture(this)

  /**
   * Confirming and sending both wait, so a second submit in between must not start another
   * nomination.
   */
  private nominate = oneAtATime(async () => {
    const { employee } = this.form.values
    // check() runs first, so its rules are applied even where no employee is chosen.
    if (!this.form.check() || !employee) return
    const { branchId, onSent, onCancel } = this.options
    // Undefined for a first nomination, so the warning comes only where an earlier one is
    // replaced.
    const message = onCancel && t('The panel will have to give its opinions again.')
    if (!(await confirm({ title: `${t('Nominate')} ${employee.name}?`, message, btnText: t('Nominate') })))
      return
    // Several categories travel as one text, such as 3|7. Without a picture the attachment name is
    // empty.
    const told = await this.form.send(({ categoryIds, remark }) =>
      postNomination({
        branchId,
        employeeCode: employee.code,
        nominatedCategory: categoryIds.join('|'),
        remark: remark.trim(),
        attachmentName: this.picture.data[0] ?? '',
      }),
    )
    onSent(told)
  })

  /** Whoever takes the employee out searches for another one. */
  private searchAgain = async (employee?: BranchEmployee) => {
    if (employee) return
    // The search box returns only with the next render, so the focus waits for the update and one
    // more frame.
    await this.updateComplete
    requestAnimationFrame(() => this.querySelector<HTMLElement>('[role=combobox]')?.focus())
  }

  /**
   * Cancel shows only where onCancel is given, and asks mayDiscard before it leaves. Its type
   * keeps it from submitting the form.
   */
  override render() {
    const { branchId, categories, onCancel } = this.options
    const { employee } = this.form.values
    return html`<form class="card card-body form" novalidate @submit=${submitting(this.nominate)}>
      <h2>${t('Employee Name')}</h2>
      ${colleagueField({ ...this.form.bind('employee', this.searchAgain), find: text => findBranchEmployees(branchId, text) })}
      ${employee ? facts({ Department: employee.department, 'Nominated by': getEmployeeName({ isSalutation: true }) }) : nothing}
      ${categoryBoxes(t('Categories'), categories, this.form.bind('categoryIds'))}
      ${remarkField(this.form.bind('remark'))} ${this.picture.show()}
      <div class="d-flex gap-2">
        ${onCancel ? html`<button class="btn btn-light flex-fill" type="button" @click=${async () => (await mayDiscard(this)) && onCancel()}>${t('Cancel')}</button>` : nothing}
        <button class="btn btn-primary flex-fill">${t('Nominate')}</button>
      </div>
    </form>`
  }
}
