/*
 * The page for checking in on one objective, with slider and fields over a shared `CheckInForm`.
 * Objective and unsent input come from the state's `checkIn`; saving and cancelling leave the same
 * way.
 */
import { html, t } from '#frame/view'
import { HandedPage } from '#ui/handedPage'
import { formPage, leaveFormFor } from '../formPage'
import type { Okr } from '../okr.server'
import { okrTitle } from '../parts'
import { okrState } from '../state'
import { CheckInForm, type CheckInValues, slider } from './checkInForm'

export default class OkrCheckInLayout extends HandedPage<{ okr: Okr; entered?: CheckInValues }> {
  protected readonly given = okrState().checkIn
  protected readonly list = 'okrDashboard'
  /**
   * `goBack` is wrapped because it is declared below: passed directly, it would still be undefined
   * here.
   */
  private checkIn = new CheckInForm(this, () => this.goBack())

  private goBack = async () => {
    // The state is emptied only if the page was really left; whoever chooses to stay keeps the
    // input.
    if (await leaveFormFor(this, 'okrObjectiveDetails')) okrState().checkIn = undefined
  }

  override connectedCallback() {
    super.connectedCallback()
    // Without a handed-over objective there is nothing to start from. `entered` is what the user
    // had already put into the row.
    if (this.given) this.checkIn.start(this.given.okr, this.given.entered)
  }

  override render() {
    const { okr } = this.handed
    const { checkIn } = this
    return formPage({
      body: html`<div><h2>${okrTitle(okr)}</h2><small>#${okr.id}</small></div>
      ${slider(checkIn.percentage, checkIn.moveTo)} ${checkIn.fields()}`,
      action: t('Update'),
      onSubmit: checkIn.updateCheckin,
      onCancel: this.goBack,
    })
  }
}
