/*
 * Shows one employee's attributes and a form that asks for their transfer. The employee and the
 * first attributes are handed over in `sessionVars.organogramData`. Once an action and an
 * initiator are chosen, `question` exists, and the approver with the letters and the changeable
 * attributes are read for it; chosen units in turn lead to a read of what fits them. Saving waits
 * for the first two reads, uploads the files, sends the request and returns to the list. A
 * transfer already in progress replaces the form with a note.
 */
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { loading } from '#frame/loader'
import { navigate } from '#frame/pages'
import { toastrMessage } from '#frame/toast'
import { html, nothing, t } from '#frame/view'
import { asGiven, isSameId } from '#server/read'
import { quiet } from '#server/servers'
import { Attachments, held } from '#ui/attachments'
import { type Choice, select } from '#ui/choices'
import { facts } from '#ui/facts'
import { faultText, field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { section } from '#ui/section'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { emptyTransferRequest, fittingOnly, transferDraftFaults, unitChanges } from './draft'
import { transferFileRules } from './files'
import type { OrganogramData } from './organogramData'
import { toldOnFailure, transferPerson } from './pieces'
import {
  type Changeable,
  getArrributeWithUnitType,
  getDataViewType,
  getFittingUnits,
  getSubEmployee,
  getTransferApprover,
  type Person,
  saveTransferRequest,
  type TransferRequestQuestion,
  uploadTransferFiles,
} from './transferRequests.server'

const { transferMessages } = textMessages

/**
 * The form keeps a choice as a string, while the question to the server carries an `Id`, so the
 * string goes through `asGiven` together with the ids that the choices came with.
 */
const given = (chosen: string, choices: Choice[]) =>
  asGiven(
    chosen,
    choices.map(({ value }) => value),
  )

const card = (content: unknown) => html`<div class="card p-3"><div class="form">${content}</div></div>`

/** A manager asks for the transfer of one of their people. */
export default class ShowAttributesLayout extends HandedPage<OrganogramData> {
  /**
   * Taken once, when the page is created. The same object is compared after saving, to tell
   * whether the session still holds this page's data.
   */
  protected readonly given = sessionVars.organogramData
  protected readonly list = 'showReporteesLayout'
  /** It waits for the return from a page that the header leads to. */
  private form = new Form(
    this,
    emptyTransferRequest,
    draft => transferDraftFaults(draft, this.offered, this.handed.currentEmpInfoAndAttrs),
    { keepAs: () => `transfer ${this.given?.selectedEmployee.employeeCode}` },
  )
  private files = new Attachments(this, held, transferFileRules())
  /**
   * Newer attributes than those handed over. The card does without them until they arrive, and a
   * failure costs no more than a line in it.
   */
  private latest = new Fetched(this, async () =>
    getDataViewType(this.handed.selectedEmployee.employeeCode, quiet),
  )
  private subEmployees = new Fetched(this, async () =>
    getSubEmployee(this.handed.selectedEmployee.employeeCode),
  )
  /**
   * Brings both the approvers and the letters for the chosen action, so a failure here also hides
   * the section with the reason and stops the saving.
   */
  private approval = new Following(
    this,
    () => this.question,
    (question, signal) =>
      toldOnFailure(getTransferApprover(question), transferMessages.no_action_val, signal),
    { hasFields: true },
  )
  private changeable = new Following(
    this,
    () => this.question,
    (question, signal) =>
      toldOnFailure(getArrributeWithUnitType(question), transferMessages.no_attr_found, signal),
    { hasFields: true },
  )

  /**
   * Gives false while no unit is chosen. Going back to "No change" leaves an empty string under
   * the type's id, so units of { 4: '' } count as none, just like {}.
   */
  private fitting = new Following(
    this,
    () => Object.values(this.form.values.units).some(Boolean) && this.form.values.units,
    getFittingUnits,
    { hasFields: true },
  )

  override init() {
    trackView('Transfer-Attributes', 'showAttributesLayout')
  }

  /**
   * Undefined until an action, an initiator and an employee code are there, which keeps the
   * approver and the attributes from being asked for too early.
   */
  private get question(): TransferRequestQuestion | undefined {
    const { actionId, initiatedId } = this.form.values
    const EmpCode = this.given?.selectedEmployee.employeeCode
    if (!actionId || !initiatedId || !EmpCode) return undefined
    const { actions, initiators } = this.handed.currentEmpInfoAndAttrs
    // `given` is the function above here, not the field of the same name.
    return { ActionId: given(actionId, actions), EmpCode, InitiatedId: given(initiatedId, initiators) }
  }

  /**
   * The fields, the faults and the saved changes all use this list, so a unit that no longer fits
   * is neither shown nor sent, even while the form still holds it.
   */
  private get offered(): Changeable[] {
    return fittingOnly(this.changeable.value ?? [], this.fitting.value)
  }

  private makeValidationsAndSave = async () => {
    // Both answers must be there before the draft is judged. With no attributes loaded `offered`
    // is empty, the fault about changing at least one attribute can't arise, and a request without
    // changes could go out.
    const reads = [this.approval.answer(), this.changeable.answer()] as const
    // `loading()` runs at once, and the function it returns is called when the reads settle,
    // whether they succeed or fail.
    const [approval] = await Promise.all(reads).finally(loading())
    // The failed read has its own notice from `toldOnFailure`, so nothing more is said here.
    if (this.approval.error || this.changeable.error) return
    // The upload is awaited while the request is being put together, so if it throws, nothing is
    // saved. A letter is looked up among those of the current answer; one chosen under another
    // action is sent as an empty string. By this point `question` must exist, hence the assertion.
    const message = await this.form.send(async draft =>
      saveTransferRequest({
        ...this.question!,
        EffectiveDate: draft.effectiveDate,
        LetterId: approval?.letters.find(({ value }) => isSameId(value, draft.letterId))?.value ?? '',
        Reason: draft.reason.trim(),
        Attributes: unitChanges(draft, this.offered),
        Files: this.files.data.length ? await uploadTransferFiles(this.files.data) : [],
      }),
    )
    toastrMessage({ type: 'success', message: t(message || 'The transfer request has been sent.') })
    // If another transfer has been started meanwhile, the session holds a different object, which
    // must stay for its own page.
    if (sessionVars.organogramData === this.given) delete sessionVars.organogramData
    // Somebody who has already left the page is not pulled back to the list.
    if (!this.signal.aborted) navigate(this.list, { replace: true })
  }

  private employeeCard() {
    const { selectedEmployee, currentEmpInfoAndAttrs } = this.handed
    const fresh = this.latest.value ?? []
    // Fresh rows replace the handed ones by position: with 3 fresh and 5 handed rows, the last 2
    // handed ones are kept. Both lists must therefore be in the same order. Before the fresh ones
    // arrive, the handed rows stand alone.
    const rows = [...fresh, ...currentEmpInfoAndAttrs.attributes.slice(fresh.length)]
    // A row without a name is dropped, while one without a value shows NA.
    const lines = [
      ...rows.filter(({ name }) => name).map(({ name, value }) => [name, value || 'NA']),
      ['Reportees', this.subEmployees.value?.map(({ name }) => name).join(', ')],
    ]
    return html`<div class="card px-3 pb-3">
      <div class="item px-0">${transferPerson(selectedEmployee)}</div>
      ${facts(lines, { isInPairs: true })} ${failedLine(this.latest, t('The latest attributes did not load'))}
      ${failedLine(this.subEmployees, t('The reportees did not load'))}
    </div>`
  }

  private actionFields() {
    // The same two dates bound the field here and the fault in `transferDraftFaults`.
    const { actions, initiators, minDate, maxDate } = this.handed.currentEmpInfoAndAttrs
    const { form } = this
    const empty = t('Select')
    return card(html`
      ${select({ label: t('Action'), empty, choices: actions, ...form.bind('actionId') })}
      ${
        settings.isAmbraApp
          ? html`<a class="btn btn-link btn-sm px-0 me-auto text-start" href="#transferOrderInitiationLayout">
              ${t('New place and new role together: Transfer Order Initiation')}
            </a>`
          : nothing
      }
      ${select({ label: t('Initiated by'), empty, choices: initiators, ...form.bind('initiatedId') })}
      ${field({ label: t('Effective date'), type: 'date', min: minDate, max: maxDate, ...form.bind('effectiveDate') })}`)
  }

  private unitField = ({ attributeTypeId, attributeType, currentUnit, others }: Changeable) => {
    const { units } = this.form.values
    return select({
      id: `unit${attributeTypeId}`,
      label: t(attributeType) || 'NA',
      empty: currentUnit ? `${t('No change')} (${currentUnit})` : t('No change'),
      // Those of another action are no choice.
      choices: this.changeable.isLoading ? [] : others,
      value: units[attributeTypeId],
      // A new object with the other types' units copied in: `set` gets the whole of `units`, so
      // leaving out the spread would lose the earlier choices.
      onChange: unitId => this.form.set({ units: { ...units, [attributeTypeId]: unitId } }),
    })
  }

  /** They stand there from the start: only the letters follow from the action, and so come last. */
  private reasonFields() {
    // While the letters for a new action load, the field may still stand there from the previous
    // answer, but with no choices.
    const { value, isLoading } = this.approval
    return card(html`
      ${field({ label: t('Reason'), type: 'textarea', ...this.form.bind('reason') })}
      ${this.files.show()}
      ${value?.letters.length ? select({ label: t('Letter'), empty: t('None'), choices: isLoading ? [] : value.letters, ...this.form.bind('letterId') }) : nothing}`)
  }

  private approverSection = ({ approvers }: { approvers: Person[] }) =>
    approvers.length
      ? section(
          { title: t('Approver') },
          html`<ul class="list-group">${approvers.map(one => html`<li class="list-group-item">${transferPerson(one)}</li>`)}</ul>`,
        )
      : html``

  private unitFields = () => {
    // The fault belongs to the attributes together, not to one field, so the group carries the id
    // and the text stands below it.
    const { id, error } = this.form.mark('units')
    return card(html`
      <div class="form" id=${id} role="group" aria-label=${t('New attribute values')}>${this.offered.map(this.unitField)}</div>
      ${faultText(error, id)}`)
  }

  private request() {
    const unitFields = this.changeable.show(this.unitFields, {
      empty: { title: t('This action changes no attribute') },
      loading: () => loadingRows(2),
    })
    // The attributes need a question to be about, so their section appears only with one.
    return html`
      ${section({ title: t('Transfer') }, this.actionFields())}
      ${this.approval.error ? nothing : section({ title: t('Letter and reason') }, this.reasonFields())}
      ${this.question ? section({ title: t('New attribute values') }, unitFields) : nothing}
      <div class="mt-2">${this.approval.show(this.approverSection, { failed: t('The approver did not load') })}</div>`
  }

  override render() {
    // Decides twice below: both the form and the Submit button give way when a transfer is under
    // way.
    const { inTrans } = this.handed.currentEmpInfoAndAttrs
    return html`
      <main class="app-main">
        ${this.employeeCard()}
        ${
          inTrans
            ? html`<div class="card p-3 mt-2">
                ${t('A transfer of this employee is already in progress.')}
                <a class="btn btn-link btn-sm px-0 me-auto" href="#approvals">${t('See whether it waits for you')}</a>
              </div>`
            : this.request()
        }
      </main>
      ${
        inTrans
          ? nothing
          : html`<div class="app-actions">
              <button class="btn btn-primary w-100" @click=${this.makeValidationsAndSave}>${t('Submit')}</button>
            </div>`
      }`
  }
}
