/*
 * Forms the base of the pages about one person's separation, which supply `content` and may add
 * `actions`. The flow and the employee code are read once, when the page is built, and the fetch
 * of the details builds its question from them. `render` hands the fetched details to `page`,
 * which joins tab bar, content and approval path, or shows only the server's message where there
 * is one. Moving on goes through `open`, which stops at the same message.
 */
import { textMessages } from '#base/texts'
import { trackView } from '#device/analytics'
import { backButtonHandler } from '#frame/back'
import type { Address } from '#frame/pages'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { HandedPage } from '#ui/handedPage'
import { icon } from '#ui/icon'
import { coming, emptyState, Fetched } from '#ui/states'
import {
  cardOf,
  checkIsInitiateFlow,
  currentFlow,
  type Flow,
  openSeparation,
  requestIdOf,
  separatedEmployeeCode,
} from './flow'
import { type FormName, getFieldConfigurationForESepRation } from './form/forms.server'
import { approvalPanel, employeeRow, showAlertDialog } from './parts'
import { getESeparationAllDetails, type SeparationDetails } from './separation.server'
import { visibleTabs } from './tabs'

export type Part = TemplateResult | typeof nothing

/** A page of one person's separation: it fetches the details, and holds the tab bar and the approval path. */
export abstract class SeparationPage extends HandedPage<Flow> {
  /** Names the page in the analytics. */
  protected abstract readonly viewLabel?: string
  /** The page's own address, where it has the tab bar in a review. */
  protected readonly tab?: Address
  protected readonly hasApprovalPanel: boolean = true

  /**
   * Fields are set from top to bottom, so the flow has to stay above the code and `isReview`,
   * which are worked out from it.
   */
  protected readonly flow = currentFlow()
  protected readonly employeeCode = separatedEmployeeCode(this.flow)
  protected readonly isReview = this.flow.kind === 'review'

  /**
   * Without an employee code nothing is asked, and `init` deals with the page. None of the names
   * that `formName` returns in this class contains "Revoke", so the revoke's details are asked for
   * only by a page that overrides it.
   */
  protected readonly details = new Fetched(this, async () => {
    const { employeeCode, flow, formName } = this
    if (!employeeCode) return
    return getESeparationAllDetails({
      employeeCode,
      id: requestIdOf(flow),
      isRevoke: /Revoke/.test(formName),
    })
  })
  protected readonly configuration = new Fetched(this, () =>
    getFieldConfigurationForESepRation(this.formName),
  )

  /**
   * A review counts as given only where its card is found; the other flows always do.
   */
  protected get given(): Flow | undefined {
    return this.isReview ? cardOf(this.flow) && this.flow : this.flow
  }

  protected get list(): Address {
    return this.isReview ? `approvals/${this.flow.id}` : 'approvals'
  }

  /**
   * The review is tested first, so the other two names are left to flows outside it.
   */
  protected get formName(): FormName {
    if (this.isReview) return 'Review'
    return checkIsInitiateFlow(this.flow) ? 'Initiation' : 'Resignation'
  }

  protected abstract content(details: SeparationDetails): Part

  /** The bar under the page. */
  protected actions(): Part {
    return nothing
  }

  /**
   * The message comes first and the page is left once it is answered, since without a code there
   * is no one to show.
   */
  override async init() {
    if (this.viewLabel) trackView(this.viewLabel)
    if (this.employeeCode) return
    await showAlertDialog(t(textMessages.messages.employeecodeError))
    this.leave()
  }

  /**
   * The page may have gone while a dialog was awaited. Going back then would leave whatever page
   * had taken its place.
   */
  protected leave() {
    if (!this.signal.aborted) backButtonHandler()
  }

  /** In a review the pages replace each other, so that a decision returns to the inbox; not so those that lead nowhere. */
  protected open(address: Address) {
    // Until the details have arrived there is no message, and the way is free.
    const [message] = this.details.value?.errorList ?? []
    if (message) return showAlertDialog(message, textMessages.messageTitle.alert)
    const leadsOn = address !== 'eResignLoanDetails' && address !== 'eSeparationAttendanceView'
    openSeparation(this.flow, address, { replace: this.isReview && leadsOn })
  }

  /** All where the company can't be asked which it shows. */
  protected tabsBeside(here: Address, { fieldData }: SeparationDetails) {
    const { value } = this.configuration
    return visibleTabs({
      here,
      flow: this.flow.kind,
      hasSeparation: !!fieldData.id,
      records: value?.fields ?? [],
    })
  }

  /** Nobody decides where there is no separation. */
  protected approvalPath(details: SeparationDetails): Part {
    // Only an id of 0 hides the path. A missing id keeps it, whereas `tabsBeside` takes both to
    // mean that there is no separation.
    return this.hasApprovalPanel && details.fieldData.id !== 0 ? approvalPanel(details) : nothing
  }

  private tabBar(details: SeparationDetails) {
    if (!this.isReview || !this.tab) return nothing
    // The bar waits for the configuration, as tabs that it hides would otherwise show up briefly
    // and vanish.
    if (this.configuration.isLoading) return coming
    return html`<nav class="strip mb-2" aria-label=${t('Separation')}>
      ${this.tabsBeside(this.tab, details).map(
        ({ address, label }) =>
          html`<button class="chip" @click=${() => this.open(address)}>${t(label)}</button>`,
      )}
    </nav>`
  }

  /**
   * The first message replaces the whole body, tab bar and approval path included.
   */
  protected page(details: SeparationDetails): TemplateResult {
    const [message] = details.errorList
    if (message) return emptyState({ icon: icon('lock'), title: t('This page is closed'), text: message })
    return html`
      ${this.tabBar(details)}
      <div class="stack">
        ${this.flow.kind === 'own' ? nothing : html`<div class="card">${employeeRow(details)}</div>`}
        ${this.content(details)}
      </div>
      ${this.approvalPath(details)}`
  }

  /**
   * The actions stand outside `details.show`, so they are drawn while the details are loading too.
   * A page that overrides `actions` has to cope with details that aren't there yet.
   */
  override render() {
    return html`<main class="app-main">${this.details.show(details => this.page(details))}</main>
      ${this.actions()}`
  }
}
