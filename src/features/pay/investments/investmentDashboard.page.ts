/*
 * Draws the year's declaration from the shared store while two requests, one for the declaration
 * and one for its window, bring it up to date. A stored declaration is drawn without waiting;
 * otherwise the first request decides what the page shows. The amounts come from
 * currentDeclaration, whereas the buttons at the bottom depend on the window and on whether the
 * open draft has changes. Taps lead on to a section, the proofs, Form 12BB or the sending of the
 * declaration.
 */
import { user } from '#base/user'
import { showPopup } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { quiet } from '#server/servers'
import { actionRow } from '#ui/actionRow'
import { facts } from '#ui/facts'
import { icon } from '#ui/icon'
import { money } from '#ui/money'
import { avatar } from '#ui/person'
import { section } from '#ui/section'
import { coming, emptyState, Fetched, failedLine } from '#ui/states'
import { hasChanges } from './declaration/draft'
import { submitDeclaration } from './declaration/undertaking'
import { showInvestmentDetails } from './openSection'
import { showProofs } from './proofs/openProof'
import type { InvestmentDeclaration, InvestmentSection } from './records'
import {
  currentDeclaration,
  investments,
  isClosed,
  keepDraft,
  openDraft,
  refreshDeclaration,
  refreshPeriod,
  storedDeclaration,
} from './store'
import { draftNotice, regimeNotice, windowNotice } from './windowNotice'

/**
 * Where money gives no text for an amount, the value is shown as it came. A missing PAN or year
 * leaves its line without a label.
 */
const employeePanel = ({
  EmpName,
  PanNo,
  Tax,
  NetSal,
  FinYear,
}: InvestmentDeclaration['EmployeeDetails']) => html`
  <section class="card">
    <div class="item pb-0 pt-3">
      ${avatar(EmpName, user?.EmployeePhoto)}
      <span>
        <b>${EmpName}</b>
        <small>${PanNo && `${t('PAN')} ${PanNo}`}</small>
        <small>${FinYear && `${t('Financial year')} ${FinYear}`}</small>
      </span>
    </div>
    <div class="card-body">
      ${facts({ 'Taxable income': money(NetSal) || NetSal, Tax: money(Tax) || Tax })}
    </div>
  </section>`

/**
 * Passing no second argument opens the section for reading: declaring is cleared in the store and
 * the draft is left as it is.
 */
const sectionCard = (shown: InvestmentSection) => html`
  <button class="list-group-item list-group-item-action" @click=${() => showInvestmentDetails(shown.SectionId)}>
    <span>
      <b>${shown.SectionName}</b>
      <small>${`${t('Proofs sent')} ${money(shown.totalSubmittedValue)}`}</small>
      <small>${`${t('Proofs verified')} ${money(shown.totalVerifiedValue)}`}</small>
    </span>
    <b class="text-nowrap">${money(shown.totalDeclaredValue)}</b>
    <i class="bi bi-chevron-right"></i>
  </button>`

/**
 * The form is filled from storedDeclaration, not currentDeclaration as on the rest of the page. It
 * is read at the moment of the tap, so a refresh that came in after drawing is included.
 */
const shortcuts = ({ savedProofEntry, Batches }: InvestmentDeclaration) => html`
  <div class="list-group">
    <button class="list-group-item list-group-item-action" @click=${showProofs}>
      <span class="icon"><i class="bi bi-paperclip"></i></span>
      <span>
        <b>${t('Proofs and batches')}</b>
        <small>${t('Not submitted yet')}: ${savedProofEntry.length} · ${t('Batches')}:&nbsp;${Batches.length}</small>
      </span>
      <i class="bi bi-chevron-right"></i>
    </button>
    ${actionRow(icon('file-earmark-text'), 'Form 12BB', 'Your declaration as last submitted', () =>
      showPopup('form12bbPopupView', { dataModel: storedDeclaration() }),
    )}
  </div>`

/** The year's declaration by section. What an earlier visit fetched shows at once. */
export default class InvestmentDashboard extends View {
  private store = investments().watch(this)
  /**
   * The two requests are separate so that each can fail with its own line while the rest of the
   * page stays usable.
   */
  private fresh = new Fetched(this, () => refreshDeclaration(quiet))
  private period = new Fetched(this, refreshPeriod)

  constructor() {
    super()
    keepDraft(this)
  }

  /**
   * Needs a declaration in the store or a finished first request, which render sees to. Without
   * sections it returns early, so the employee panel, notices and shortcuts are left out too.
   */
  private overview() {
    const declaration = currentDeclaration()
    const sections = declaration.collectionData
    if (!sections.length)
      return emptyState({
        icon: html`<i class="bi bi-piggy-bank"></i>`,
        title: t('Nothing to declare'),
        text: t('The sections of this year appear here.'),
      })
    // The placeholder for the window appears only while nothing is known of it. With a period from
    // an earlier visit, the notice is drawn at once and a reload does not make it flicker.
    return html`
      <div class="stack">
        ${failedLine(this.fresh, t('The latest figures did not load'))}
        ${employeePanel(declaration.EmployeeDetails)}
        ${failedLine(this.period, t('The declaration window did not load'))} ${this.period.isLoading && !this.store.period ? coming : windowNotice()}
        ${regimeNotice()} ${draftNotice()} ${shortcuts(declaration)}
      </div>
      ${section({ title: t('Declared by section') }, html`<div class="list-group">${sections.map(sectionCard)}</div>`)}`
  }

  /**
   * With a stored declaration the overview is drawn directly, even while the refresh runs or after
   * it has failed. The failure then shows as a line inside the overview.
   */
  override render() {
    const { stored, period } = this.store
    const first = stored?.collectionData[0]
    // Declaring needs a section to start from and a window that is not closed. While the period is
    // loading for the first time the buttons wait; if that request fails, isClosed alone decides.
    const mayDeclare = first && !isClosed() && (period || !this.period.isLoading)
    // Changes in the draft make Submit the main button and turn the other one light. Without
    // changes there is nothing to send, so Submit is absent.
    const isChanged = hasChanges(openDraft())
    return html`
      <main class="app-main">${stored ? this.overview() : this.fresh.show(() => this.overview())}</main>
      ${
        mayDeclare
          ? html`<section class="app-actions d-flex gap-2">
              <button
                class="btn ${isChanged ? 'btn-light' : 'btn-primary flex-fill'}"
                @click=${() => showInvestmentDetails(first.SectionId, 'all')}
              >
                ${t('Declare investments')}
              </button>
              ${
                isChanged
                  ? html`<button class="btn btn-primary flex-fill" @click=${() => submitDeclaration(this)}>${t('Submit')}</button>`
                  : nothing
              }
            </section>`
          : nothing
      }`
  }
}
