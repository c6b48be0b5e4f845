/*
 * Loads the objectives of the kind left in the shared OKR state and lists them uncut; a tap on one
 * opens its details.
 */
import { html, t } from '#frame/view'
import { HandedPage } from '#ui/handedPage'
import { Fetched } from '#ui/states'
import { getMyOKRListAndDetails, type ListKind } from '../okr.server'
import { noOkrs, okrCards } from '../parts'
import { okrState, shownQuarter, showObjectiveDetails } from '../state'
import { listNames } from './kinds'

/** All objectives of one kind in the chosen quarter. */
export default class OkrCardLayout extends HandedPage<ListKind> {
  protected readonly given = okrState().listed
  protected readonly list = 'okrDashboard'
  /**
   * Read once as the page is made, so the heading and the request name the same quarter for as
   * long as the page is open.
   */
  private readonly period = shownQuarter()
  private okrs = new Fetched(this, () => getMyOKRListAndDetails(this.handed, this.period))

  override render() {
    return html`<main class="app-main">
      <div class="head"><h2>${t(listNames[this.handed])}</h2><small>${this.period.label}</small></div>
      ${this.okrs.show(okrs => okrCards(okrs, showObjectiveDetails), { empty: noOkrs(this.handed) })}
    </main>`
  }
}
