/*
 * Re-assigns a ticket either to another category or to another branch, depending on the mode
 * chosen at the top. Each mode has its own lists and fields, and switching the mode clears what
 * was chosen in the other. From the choices a proposal is worked out on each access; without one
 * the button is disabled. Submitting shows the proposal in a second popup, and only after a yes is
 * its target sent.
 */
import { showSecondPopup } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { radios } from '#ui/choices'
import { facts } from '#ui/facts'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { searchField } from '#ui/searchList'
import { sheet } from '#ui/sheet'
import { failedLine } from '#ui/states'
import { type ElvoraTicket, reassignTicket } from './elvora.server'
import {
  couplingmaster,
  type ElvoraChoice,
  getcatesubcate,
  getModuleattri,
  searchBranchList,
  unitCoulingList,
} from './masters.server'
import { categoryPicker, noCategory, tellTicketDone } from './parts'
import { toBranch, toCategory } from './proposal'
import { followsFirst } from './rules'

/** `units` holds a value for each of the module's attributes, in their order. */
const nothingChosen = { ...noCategory, units: [] as (ElvoraChoice | undefined)[] }

/** Moves a ticket to another category or branch. */
export default class ElvoraReassign extends View<{ ticket: ElvoraTicket; usertype: string }, boolean> {
  private form = new Form(this, { mode: 'category' as 'category' | 'branch', ...nothingChosen })
  /**
   * These three are keyed on the mode: the categories belong to the one, the attributes and their
   * couplings to the other.
   */
  private categories = new Following(this, () => !this.isByBranch, getcatesubcate)
  private module = new Following(this, () => this.isByBranch, getModuleattri)
  private couplings = new Following(this, () => this.isByBranch, couplingmaster)

  private get isByBranch() {
    return this.form.values.mode === 'branch'
  }

  private get hasBegun() {
    // The mode is taken out because it always has a value and would make every form look begun.
    // Units may hold gaps, so [undefined, undefined] still counts as not begun.
    const { mode: _, units, ...category } = this.form.values
    return [...units, ...Object.values(category)].some(Boolean)
  }

  private get proposal() {
    const { ticket } = this.options
    const { values } = this.form
    return this.isByBranch
      ? toBranch(ticket, this.module.value ?? [], values.units)
      : toCategory(ticket, values)
  }

  private reassign = async () => {
    // Read once and kept: the getter would work out a new proposal on each access, whereas what is
    // sent must be what the user agreed to.
    const { proposal } = this
    if (!proposal || !this.form.check()) return
    // Cancel closes that popup without a value, which ends here with the form untouched.
    if (!(await showSecondPopup('elvorareassignPopup', proposal))) return
    const { ticket, usertype } = this.options
    await this.form.send(() =>
      reassignTicket({ helpdeskId: ticket.helpDeskId, userType: usertype, ...proposal.target }),
    )
    await tellTicketDone('The ticket has been re-assigned.')
    this.close(true)
  }

  private isCoupled(position: number) {
    // Lists that aren't there yet count as empty.
    return followsFirst(this.module.value ?? [], this.couplings.value ?? [], position)
  }

  private chooseUnit(position: number, unit: ElvoraChoice | undefined) {
    // A copy, because the form's array may be the one in `nothingChosen`, which all openings of
    // this popup share.
    const units = [...this.form.values.units]
    // The second value belongs to the first, so another first one drops it. From [A, X], choosing
    // B gives [B, undefined], while choosing A again leaves [A, X].
    if (position === 0 && unit?.value !== units[0]?.value) units[1] = undefined
    units[position] = unit
    this.form.set({ units })
  }

  private attributeField = ({ value: attributeTypeId, label }: ElvoraChoice, position: number) => {
    const { units } = this.form.values
    // A coupled attribute searches only among the values under the first one, and stays disabled
    // until that is chosen. While the couplings load, every field after the first is disabled,
    // since it isn't known yet which search applies.
    const parent = this.isCoupled(position) ? units[0] : undefined
    return searchField<ElvoraChoice>({
      ...this.form.mark(`unit ${attributeTypeId}`),
      label,
      value: units[position],
      choices: text =>
        parent
          ? unitCoulingList(attributeTypeId, parent.value, text)
          : searchBranchList(attributeTypeId, text),
      leastLength: 0,
      isDisabled: this.isCoupled(position) ? !parent : position > 0 && this.couplings.isLoading,
      onChange: unit => this.chooseUnit(position, unit),
    })
  }

  private branchFields() {
    // The failure line for the couplings waits until the attributes are there, because without
    // fields it would have nothing to refer to.
    return html`
      ${facts(this.options.ticket.assignment.map(([name = '', value]) => [`${t('Current')} ${name}`, value]))}
      ${this.module.show(attributes => html`${attributes.map(this.attributeField)}`, {
        empty: { title: t('There is no branch to choose.') },
      })}
      ${this.module.value ? failedLine(this.couplings, t('Which values belong together did not load')) : nothing}`
  }

  private categoryFields() {
    const { categoryName, subCategoryName } = this.options.ticket
    return html`
      ${facts({ 'Current Category': categoryName, 'Current Sub-Category': subCategoryName })}
      ${categoryPicker(this.categories, this.form)}`
  }

  override render() {
    return sheet(this, {
      title: t('Re-assign ticket'),
      body: html`
        ${radios({
          label: t('Re-assign by one of these'),
          choices: [
            { value: 'category', label: t('Category and Sub-Category') },
            { value: 'branch', label: t('Branch and Org Unit') },
          ],
          ...this.form.bind('mode', {
            changed: () => this.form.set(nothingChosen),
            loses: () => this.hasBegun,
          }),
        })}
        ${this.isByBranch ? this.branchFields() : this.categoryFields()}`,
      foot: html`<button class="btn btn-primary w-100" ?disabled=${!this.proposal}>${t('Re-assign')}</button>`,
      onSubmit: this.reassign,
    })
  }
}
