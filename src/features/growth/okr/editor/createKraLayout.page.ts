/*
 * Draws the form for a new or stored objective or key result, and sends it. What it was opened for
 * comes from okrState().editing, and the rules module turns that into first values, date bounds
 * and faults. The chosen type decides the rows, and the rows decide whether the teams and the
 * organizations are asked for. Saving waits for the lists it needs, sends the record and then
 * leaves by the same path as cancelling.
 */
import { isDay } from '#base/days'
import { getEmployeeCode, getEmployeeName } from '#base/identity'
import { header } from '#frame/header'
import { showPopup, tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { asGiven } from '#server/read'
import { select } from '#ui/choices'
import { field, tick } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { searchField } from '#ui/searchList'
import { failedLine } from '#ui/states'
import { formPage, leaveFormFor } from '../formPage'
import { okrTitle } from '../parts'
import { okrState } from '../state'
import { getOkrTypeByRole, getOrgList, getTeamList, type OkrType, saveOkr } from './editor.server'
import {
  alignmentOf,
  dateBounds,
  type Editing,
  editedOf,
  emptyObjective,
  firstValues,
  keepsOrganization,
  knownTypes,
  listOf,
  type ObjectiveRow,
  type ObjectiveValues,
  okrFaults,
  rowsOf,
  titles,
  writtenObjective,
} from './rules'

const noTypes = 'The types did not load'

/** Creates or edits an objective or a key result. */
export default class CreateKraLayout extends HandedPage<Editing> {
  protected readonly given = okrState().editing
  protected readonly list = 'okrDashboard'

  /**
   * Stands after given, which it reads while the fields are being set. The check is a function
   * because handed and rows must be read anew at each call: rows change with the type, and they
   * need types, which is set only further down.
   */
  private form: Form<ObjectiveValues> = new Form(
    this,
    this.given ? firstValues(this.given) : emptyObjective,
    values => okrFaults(values, this.handed, this.rows),
  )

  private types = new Following(this, () => true, getOkrTypeByRole)
  private teams = new Following(this, () => this.rows.includes('team'), getTeamList)
  private organizations = new Following(this, () => this.rows.includes('organization'), getOrgList)

  override init() {
    header.set({ title: t(titles[this.handed.mode]) })
  }

  /**
   * Offered types stand first, so one that the server sent wins over the known one with the same
   * id. The ids are numbers and the form holds text, hence String. An empty type matches nothing.
   */
  private get type(): OkrType | undefined {
    return [...(this.types.value ?? []), ...knownTypes].find(({ id }) => String(id) === this.form.values.type)
  }

  private get rows(): ObjectiveRow[] {
    return rowsOf(this.handed, this.type)
  }

  private save = async () => {
    // The type says what else is saved.
    await this.types.answer()
    // A type found in knownTypes may be saved even when the list failed. Only a type that neither
    // list explains stops here, because its rows can't be told.
    if (this.form.values.type && !this.type && this.types.error) return tell(noTypes)
    // The form holds the organization as text, while the record wants its id. That is looked up in
    // this list, so the list must be there before the values are written.
    await this.organizations.answer()
    await this.form.send(values => {
      const organization = asGiven(values.organization, this.organizations.value)
      return saveOkr(writtenObjective({ ...values, organization }, this.handed, this.rows, getEmployeeCode()))
    })
    toastAlert(t('Saved.'))
    // Only a new objective notes its list, such as 'teamokr' when the team row is shown. A key
    // result goes back to the details instead.
    if (this.handed.mode === 'objective') okrState().created = listOf(this.rows)
    await this.goBack()
  }

  /**
   * Serves both Cancel and a finished save. If the user chooses to stay, editing is kept, as the
   * form is still open for it.
   */
  private goBack = async () => {
    const address = this.handed.mode === 'objective' ? 'okrDashboard' : 'okrObjectiveDetails'
    if (await leaveFormFor(this, address)) okrState().editing = undefined
  }

  private openPopupAlignment = async () => {
    const alignment = await showPopup('okrAlignmentPopupView', {
      alignment: alignmentOf(this.form.values, this.handed),
      okrTypeId: this.type?.id,
      edited: editedOf(this.handed),
    })
    // The type is stamped on the choice so that alignmentOf can drop it later: chosen under type
    // 10, it no longer counts once the type is 9.
    if (alignment) this.form.set({ alignment: { ...alignment, chosenFor: this.form.values.type } })
  }

  /**
   * Empties an end that the new start has reached or passed: with an end of 2026-11-01, a start of
   * 2026-11-02 clears it. Days compare as text, and isDay keeps an unfinished entry from clearing
   * anything.
   */
  private onStartChange = (start: string) => {
    if (isDay(start) && start >= this.form.values.end) this.form.set({ end: '' })
  }

  private typeField() {
    const { type } = this
    const offered = this.types.value ?? []
    // Compares by identity, which works because the type getter takes its object from the offered
    // list whenever it is there. A stored type 9 for a role that is offered only 10 is therefore
    // locked, and shown as the single choice. A type is also locked while the list is still
    // loading.
    const isLocked = !!this.form.values.type && !offered.some(one => one === type)
    const shown = isLocked && type ? [type] : offered
    return html`${select({
      label: t('OKR type'),
      isDisabled: isLocked,
      choices: [
        { value: '', label: t('Select'), isDisabled: true },
        ...shown.map(({ id, description }) => ({ value: id, label: t(description) })),
      ],
      ...this.form.bind('type'),
    })}
    ${failedLine(this.types, t(noTypes))}`
  }

  /**
   * Keyed by ObjectiveRow, so a new kind of row won't compile until it has a view. The views are
   * functions because they must read the lists and the form at each drawing.
   */
  private readonly rowViews: Record<ObjectiveRow, () => TemplateResult> = {
    team: () => html`${searchField({ label: t('Team'), choices: this.teams.value, ...this.form.bind('team') })}
    ${failedLine(this.teams, t('The teams did not load'))}`,

    organization: () => html`${select({
      label: t('Organization'),
      empty: t(keepsOrganization(this.handed) ? 'As before' : 'Select'),
      choices: this.organizations.value ?? [],
      ...this.form.bind('organization'),
    })}
    ${failedLine(this.organizations, t('The organizations did not load'))}`,

    private: () => tick({ label: t('Private'), ...this.form.bind('isPrivate') }),

    owner: () => {
      // An edit shows the stored owner, and a new record the user who is signed in.
      const edited = editedOf(this.handed)
      const [name, code] = edited
        ? [edited.ownerName, edited.ownerCode]
        : [getEmployeeName(), getEmployeeCode()]
      if (!name && !code) return html``
      return html`<p class="box"><span><small>${t('Owner')}</small><b>${name} ${code && `(${code.toLowerCase()})`}</b></span></p>`
    },

    alignment: () => {
      const { id, title } = alignmentOf(this.form.values, this.handed)
      return html`<p class="box justify-content-between py-2">
        <span><small>${t('Aligned to')}</small><b>${id ? title || t('Objective') : t('None')}</b></span>
        <button class="btn btn-link flex-shrink-0" type="button" aria-label=${t('Change alignment')} @click=${this.openPopupAlignment}>
          ${t('Change')}
        </button>
      </p>`
    },
  }

  override render() {
    const { handed: editing, form } = this
    // Both date fields share these bounds, and okrFaults judges the same ones again on saving.
    const dates = { type: 'date', isRequired: true, ...dateBounds(editing) } as const
    return formPage({
      body: html`
        ${
          editing.mode === 'subKeyResult'
            ? html`<div><small>${t('Sub key result of')}</small><h2>${okrTitle(editing.parent)}</h2></div>`
            : nothing
        }
        ${this.typeField()} ${this.rows.map(row => this.rowViews[row]())}
        ${field({ label: t('Title'), ...form.bind('title') })}
        ${field({ label: t('Description'), type: 'textarea', ...form.bind('description') })}
        <div class="row">
          <div class="col-6">${field({ label: t('Start date'), ...dates, ...form.bind('start', this.onStartChange) })}</div>
          <div class="col-6">${field({ label: t('End date'), ...dates, ...form.bind('end') })}</div>
        </div>`,
      action: t('Save'),
      onSubmit: this.save,
      onCancel: this.goBack,
    })
  }
}
