/*
 * Shows an approver the staged record of a new employee, with its tabs, and lets them approve or
 * reject it. `staging` loads the list of tabs and the approvers; its answer fills `parts` with one
 * fetch for each tab. The open tab is drawn by `empCreationView`, but the summary, the salary flag
 * and the buttons draw on the parts of all tabs. After a decision the page clears the session's
 * record and goes back.
 */
import { unbroken } from '#base/days'
import { joinNames } from '#base/lines'
import { sessionVars } from '#base/vars'
import { approve, askAndReject } from '#features/approvals/decide'
import type { ApprovalRecord } from '#features/approvals/record'
import { requestBadge } from '#features/approvals/requestBadge'
import { view } from '#frame/slot'
import { html, nothing, state, t } from '#frame/view'
import { HandedPage } from '#ui/handedPage'
import { avatar } from '#ui/person'
import { section } from '#ui/section'
import { coming, emptyState, Fetched, failedLine } from '#ui/states'
import { tabs } from '#ui/tabs'
import {
  getStagingTabs,
  type NewEmployeeApprover,
  type NewEmployeeTab,
  showECDetails,
  type TabDetails,
} from './employeeCreation.server'
import { shownValue, tabValues } from './values'

function approverSection({ FirstName, LastName, EmployeePhoto, ApproverEmpcode }: NewEmployeeApprover) {
  const name = joinNames(FirstName, LastName)
  return section(
    { title: t('Approver') },
    html`<div class="card">
      <div class="item">${avatar(name, EmployeePhoto)}<span><b>${name}</b><small>${ApproverEmpcode}</small></span></div>
    </div>`,
  )
}

/** The record of an employee who is being created, for its approver. */
export default class EmpCreation extends HandedPage<ApprovalRecord> {
  /**
   * Read once when the page is created, so `decide` can later tell whether the session still holds
   * this very record.
   */
  protected readonly given = sessionVars.empCreation
  protected readonly list = 'approvals'
  /**
   * Undefined until the user picks a tab; `tabs` then falls back to the first one.
   */
  @state() private tabId?: string

  /**
   * A tab that already has its part keeps it when the list is answered again, so what was loaded
   * for it isn't thrown away.
   */
  private staging = new Fetched(this, async () => getStagingTabs(this.ecStagingId), {
    onAnswer: ({ tabs }) => {
      for (const tab of tabs)
        if (!this.parts.has(tab.TabID))
          this.parts.set(tab.TabID, new Fetched(this, () => showECDetails(this.ecStagingId, tab)))
    },
  })
  /** What the tabs hold. */
  private parts = new Map<string, Fetched<TabDetails>>()

  /**
   * The id of the request serves as the staging id in the calls for the tabs, their fields and the
   * salary.
   */
  private get ecStagingId() {
    return String(this.handed.requestId)
  }

  /**
   * `ask` is `approve` or `askAndReject`. Where it gives false nothing was decided, and the page
   * stays as it is. The comparison with `given` spares a record that was handed over in the
   * meantime.
   */
  private async decide(ask: (record: ApprovalRecord) => Promise<boolean>) {
    if (!(await ask(this.handed))) return
    // The way forward must not lead to a request that looks open.
    if (sessionVars.empCreation === this.given) sessionVars.empCreation = undefined
    // Somebody who has already left the page must not be sent back from wherever they are now.
    if (!this.signal.aborted) history.back()
  }

  /**
   * The buttons stand outside `staging.show`, so a pending request has them while the tabs still
   * load, though disabled. Of the approvers only the first is shown.
   */
  override render() {
    const record = this.handed
    return html`
      <main class="app-main">
        <div class="card mb-2">
          <div class="item">
            <span class="icon"><i class="bi bi-person-plus"></i></span>
            <span><b>${unbroken(record.requestDescription)}</b><small>${record.name}</small></span>
            ${requestBadge(record)}
          </div>
        </div>
        ${this.staging.show(
          ({ tabs, approvers: [first] }) =>
            html`${this.summary()} ${this.tabs(tabs)} ${first ? approverSection(first) : nothing}`,
        )}
      </main>
      ${record.approvalStatusString === 'Pending' ? this.actions() : nothing}`
  }

  /** What is answered with yes or no, such as whether a salary is set. */
  private get answers() {
    // A part without a value yet adds no answers, so the list grows as the tabs arrive.
    return [...this.parts.values()].flatMap(({ value }) => {
      const { fields = [], rows = [] } = value ?? {}
      const values = tabValues(rows)
      return fields
        .filter(({ ControlType }) => ControlType === 'Radio')
        .map(({ ControlType, FieldKey, FieldName }) => ({
          FieldName,
          answer: shownValue(ControlType, values[FieldKey]),
        }))
    })
  }

  /** Who decides on the first tab knows what is missing on another. */
  private summary() {
    // A part that failed is no longer loading, so it doesn't hold the summary back; `failure`
    // tells of it instead. The strict comparison with false keeps an answer that is a text from
    // counting as a no.
    if ([...this.parts.values()].some(({ value, isLoading }) => isLoading && !value)) return coming
    const missing = this.answers.filter(({ answer }) => answer === false)
    return missing.map(
      ({ FieldName }) =>
        html`<p class="box bg-warning-subtle text-warning-emphasis py-2">${t(FieldName)}: ${t('No')}</p>`,
    )
  }

  private tabs(all: NewEmployeeTab[]) {
    // An id that is no longer in the list also leads to the first tab.
    const tab = all.find(({ TabID }) => TabID === this.tabId) ?? all[0]
    if (!tab) return emptyState({ title: t('No data found') })
    // These are the answers of all loaded tabs together. For `hasSalary` there must be a yes and
    // not a single no: [true] gives true, while [true, false] and an empty list give false.
    const answers = this.answers.map(({ answer }) => answer)
    return html`
      ${tabs({
        label: t('Parts of the record'),
        value: tab.TabID,
        choices: all.map(({ TabID, TabCode, TabName }) => ({
          value: TabID,
          label: t(TabName) || TabCode || TabID,
        })),
        onChange: tabId => {
          this.tabId = tabId
        },
      })}
      ${view('empCreationView', {
        ecStagingId: this.ecStagingId,
        tab,
        details: this.parts.get(tab.TabID)!,
        hasSalary: answers.includes(true) && !answers.includes(false),
      })}
      ${all.filter(other => other !== tab).map(other => this.failure(other))}`
  }

  /** Of a tab that isn't open. */
  private failure({ TabID, TabCode, TabName }: NewEmployeeTab) {
    // Relies on `onAnswer` having made a part for each tab. A part that still has a value shows no
    // failure, even if a later load of it went wrong.
    const part = this.parts.get(TabID)!
    return part.error && !part.value
      ? failedLine(part, `${t(TabName) || TabCode || TabID}: ${t('This did not load')}`)
      : nothing
  }

  /** Nobody decides on what they can't see. */
  private actions() {
    // One tab without a value is enough to disable both buttons: with three tabs and two loaded
    // they stay off. So does a list without tabs, where `some` alone would find nothing unseen. A
    // tab that loaded without fields counts as seen.
    const { staging, parts } = this
    const isUnseen = !staging.value?.tabs.length || [...parts.values()].some(({ value }) => !value)
    return html`<div class="app-actions d-flex gap-2">
      <button class="btn btn-light flex-fill" ?disabled=${isUnseen} @click=${() => this.decide(askAndReject)}>${t('Reject')}</button>
      <button class="btn btn-primary flex-fill" ?disabled=${isUnseen} @click=${() => this.decide(approve)}>${t('Approve')}</button>
    </div>`
  }
}
