/*
 * Shows the transfer form in a sheet, sends it, and then shows the server's answer in its place.
 * The state of the form and its reads live in one PositionTransfer, which the sections get as an
 * argument and change through its form and handlers. Submitting first waits for the reads that the
 * request needs, then builds the request and posts it. An accepted transfer sets dispmsg, which
 * both switches the sheet to the closing message and makes the popup give true.
 */
import { loading } from '#frame/loader'
import { tell } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { failureText } from '#server/servers'
import { select } from '#ui/choices'
import { tick } from '#ui/field'
import { searchField } from '#ui/searchList'
import { sheet } from '#ui/sheet'
import { emptyState, failedState, soon } from '#ui/states'
import { otherHolders } from '../holderChoices'
import { type Shown, transferRequest } from './draft'
import {
  approversSection,
  checklistSection,
  holderSection,
  orderSection,
  pendingSection,
  salarySection,
} from './sections'
import { deputationSection, newAttributesSection, targetSection } from './targetSection'
import { PositionTransfer, type Start } from './transfer'
import { submitPositionCodeTransfer } from './transfer.server'
import type { Transferred } from './transferEmployee'

/** The form that moves a position's holder; gives true where the transfer was accepted. */
export default class PositionCodeTransfer extends View<Transferred, boolean> {
  override className = 'h-100'
  /** What the server said to the accepted transfer. */
  @state() private dispmsg?: string
  private transfer!: PositionTransfer
  private managers!: ReturnType<typeof otherHolders>

  /**
   * Both are made at the first update and kept from then on; making them again would lose what the
   * user has entered.
   */
  protected override willUpdate() {
    this.transfer ??= new PositionTransfer(this, this.options)
    this.managers ??= otherHolders(this.options.positionCode)
  }

  /**
   * Every way of closing passes here, so leaving after acceptance gives true even without the
   * button in the foot. Before that the result is undefined, not false.
   */
  override close() {
    super.close(!!this.dispmsg || undefined)
  }

  /** Waits for the reads that the request is made of, and asks once more for those that failed. */
  private async isComplete() {
    const { action, targetDetails, holderAttributes, tempPosCode } = this.transfer
    // These two stop the sending when they fail: the action's details decide the reason and the
    // rules, and the temporary code goes into the request.
    const needed = [action, tempPosCode]
    // The transfer goes on without the holder's attributes, and without those of the target, from which they start.
    const proposal = targetDetails.isLoading && soon(targetDetails.answer({ isUnseen: true }))
    // The call of loading() starts the indicator at once and returns the function that ends it,
    // which runs whether the reads succeed or fail.
    await Promise.all([...[...needed, holderAttributes].map(read => read.answer()), proposal]).finally(
      loading(),
    )
    // Failures are looked up in the needed reads alone, so one of the holder's attributes isn't
    // reported here.
    const failure = needed.find(({ error }) => error)?.error
    if (failure) tell(failureText(failure))
    return !failure
  }

  /**
   * An arrow function, since it is handed to the button as a bare handler and must keep its
   * "this".
   */
  private transferCallback = async () => {
    const { transfer } = this
    if (!(await this.isComplete())) return
    // The shown values and the temporary code are taken inside the callback, after the wait, so
    // that the request holds what the reads have just brought.
    const { isSaved, message } = await transfer.form.send(() =>
      submitPositionCodeTransfer(transferRequest(this.options, transfer.shown!, transfer.tempPosCode.value)),
    )
    // The fallback text is needed for more than display: an empty dispmsg would leave the form
    // standing and make close() give undefined for an accepted transfer.
    if (isSaved) this.dispmsg = message || 'The transfer has been sent for approval.'
    else await tell(t(message || somethingWrong))
  }

  /**
   * Stays false until the start data are there and while another transfer runs. The disclaimer
   * counts only where the company has a text for it. Missing fields don't disable the button.
   */
  private get canSubmit() {
    const { start, form } = this.transfer
    if (!start.value || start.value.holder.istransferinitiated) return false
    return !start.value.master.disclaimerText || form.values.isDisclaimerTicked
  }

  override render() {
    const { start } = this.transfer
    const title = t('Transfer')
    if (this.dispmsg)
      return sheet(this, {
        title,
        body: emptyState({ icon: html`<i class="bi bi-check-lg"></i>`, title: t(this.dispmsg) }),
        foot: html`<button class="btn btn-primary w-100" @click=${() => this.close()}>${t('Close')}</button>`,
      })
    // Decides both body and foot: with a transfer in progress the holder is still shown, but
    // neither the fields nor the submit button.
    const isOpen = start.value && !start.value.holder.istransferinitiated
    return sheet(this, {
      title,
      body: start.show(
        started => html`<div class="form">
          ${holderSection(this.transfer, started)}
          ${
            isOpen
              ? this.loadDta(started, this.transfer.shown!)
              : html`<p class="box">${t('A transfer of this employee is already in progress.')}</p>
                  <a class="btn btn-link btn-sm px-0 me-auto" href="#approvals">${t('See whether it waits for you')}</a>`
          }
        </div>`,
      ),
      foot: isOpen
        ? html`<button class="btn btn-primary w-100" ?disabled=${!this.canSubmit} @click=${this.transferCallback}>
            ${t('Submit')}
          </button>`
        : undefined,
    })
  }

  private loadDta(start: Start, shown: Shown) {
    // In the select below, onChange stands after the spread of bind, so selectTransType handles
    // the change. If the action's details fail, a retry takes the place of the sections while the
    // action type stays selectable.
    const { form, action, selectTransType } = this.transfer
    const { actionTypes, disclaimerText } = start.master
    return html`
      ${select({
        label: t(shown.rules.actionField.label),
        empty: t('Action Type'),
        choices: actionTypes.map(({ actionTypeID, actionTypeDes }) => ({
          value: actionTypeID,
          label: actionTypeDes,
        })),
        ...form.bind('actionType'),
        onChange: selectTransType,
      })}
      ${action.error ? failedState(action.error, action.load) : shown.actionType ? this.sectionsOf(start, shown) : nothing}
      ${disclaimerText ? tick({ label: disclaimerText, ...form.bind('isDisclaimerTicked') }) : nothing}`
  }

  /** They stand there at once: what the action type brings fills them, or goes with them. */
  private sectionsOf(start: Start, shown: Shown) {
    // Sections without a condition here decide for themselves what to show. Those for target and
    // checklist are left out by the rules, the same ones that keep their values out of the
    // request.
    const { transfer } = this
    return html`
      ${orderSection(transfer, start, shown)}
      ${shown.rules.hasTarget ? targetSection(transfer, start.master, shown) : nothing}
      ${deputationSection(transfer, shown)} ${newAttributesSection(transfer, shown)}
      ${salarySection(transfer, shown)}
      ${shown.rules.hasChecklist ? checklistSection(transfer) : nothing}
      ${approversSection(transfer, shown)}
      ${searchField({
        label: t('Skip-level manager'),
        choices: this.managers,
        leastLength: 0,
        ...transfer.form.bind('skipLevelManager'),
      })}
      ${pendingSection(start.master)}`
  }
}
