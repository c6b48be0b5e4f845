/*
 * Shows an award's history in three tabs, and below them either a bar for the ticked approvers or
 * the one for publishing. Tab and decision status live in state and in sessionVars, and show()
 * writes both together. Ticks on the approver cards feed the reminder and, under moderation, the
 * bulk decisions, after which the history is fetched again. What HR may do comes from the getters
 * of the base class.
 */
import { keyed } from 'lit/directives/keyed.js'
import { dotted, inOneLine } from '#base/lines'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { view } from '#frame/slot'
import { html, nothing, state, t } from '#frame/view'
import { Selection } from '#ui/selection'
import { emptyState } from '#ui/states'
import { switchRow } from '#ui/switchRow'
import { chips, tabs } from '#ui/tabs'
import type { AwardApprover } from '../awards.server'
import { isIn, nominationsOf } from '../nominations'
import { awardButtons, levelName, linkRow, nominationCards } from '../rows'
import { decideAll, remind } from './forApprovers'
import { type ApprovalStatus, type History, setHRConfig } from './hr.server'
import { HRAwardPage, notYet } from './hrAwardPage'
import type { HistoryTab } from './openHistory'

/** A juror may sit on several levels. */
const rowKey = ({ approverEmpCode, levelNo }: AwardApprover) => `${levelNo}/${approverEmpCode}`

/** What became of an award's nominations, and HR's way from there to publishing. */
export default class RnrAwardHistoryLayout extends HRAwardPage {
  /**
   * openHistory puts this back to 'nomination'; a page built later without going through it starts
   * on the tab last chosen.
   */
  @state() private tab = sessionVars.rnrCurrentHistoryTab ?? 'nomination'
  @state() private status = sessionVars.rnrHistoryApprovalStatus ?? 'Approved'
  /** The keys of the approvers whose nominees show. */
  @state() private unfolded: string[] = []

  /**
   * The key holds level and code, so E17 on levels 1 and 2 has the keys 1/E17 and 2/E17 and is
   * ticked on each separately.
   */
  private ticked = new Selection(this, rowKey)

  /**
   * The switch alone is not enough: once the award is published mayAct is off, and the bulk
   * decisions go with it.
   */
  private get isModerated() {
    return this.mayAct && !!this.rnrHRConfig.value?.isEnabled
  }

  /**
   * Each change folds the cards and clears the ticks. Ticks put the selection bar in place of the
   * publish bar, so those left behind would keep it up on tabs that have no boxes.
   */
  private show(tab: HistoryTab, status: ApprovalStatus) {
    this.tab = sessionVars.rnrCurrentHistoryTab = tab
    this.status = sessionVars.rnrHistoryApprovalStatus = status
    this.unfolded = []
    this.ticked.choose([])
  }

  private moderate = async (isEnabled: boolean) => {
    await setHRConfig(this.award.badgeId, isEnabled)
    // Set here and not fetched again; a failed request throws before this line, and the old value
    // stays. The Fetched object remains the same one, so the redraw is asked for by hand.
    this.rnrHRConfig.value = { isEnabled }
    this.requestUpdate()
  }

  /**
   * The bare remind is the imported function, not this method. The ticks stay where the popup
   * closes without sending.
   */
  private remind = async () => {
    if (await remind(this.award, this.ticked.rows)) this.ticked.choose([])
  }

  private async decideAll(isApproval: boolean) {
    // Nothing was sent where this returns, so ticks and open lists can stay. Otherwise the
    // unfolded lists may be out of date, and folding takes them off the page.
    if (!(await decideAll(this.award, this.ticked.rows, isApproval))) return
    this.ticked.choose([])
    this.unfolded = []
    this.history.load()
  }

  private hrRows() {
    // Without the settings the switch has no position to show; the head has the failure line in
    // that case.
    if (!this.isOpenToHR || this.rnrHRConfig.error) return nothing
    // Both rows stand from the start: what comes late would move the tabs away.
    return html`
      ${switchRow({
        label: t('HR moderation'),
        detail: t('HR can overrule the jury'),
        isOn: !!this.rnrHRConfig.value?.isEnabled,
        isDisabled: !this.mayAct,
        onChange: this.moderate,
      })}
      ${linkRow(t('Finalize nominations'), () => navigate('rnrFinalizeNomination'))}`
  }

  private approverCard(approver: AwardApprover, mayTick: boolean) {
    const key = rowKey(approver)
    const name = approver.approverName
    const isUnfolded = this.unfolded.includes(key)
    const toggle = () => {
      // A new array each time: Lit compares state by identity, so pushing a key into the old one
      // would not redraw.
      this.unfolded = isUnfolded ? this.unfolded.filter(other => other !== key) : [...this.unfolded, key]
    }
    const { award, status, openNomination: onOpen } = this
    const lines = html`<span>
      <b>${name}</b><small>${dotted(approver.approverEmpCode, levelName(approver.levelNo))}</small>
    </span>`
    // Where ticks are allowed the name is part of the box's label, so a press on it ticks; the
    // arrow button stands outside the label and only folds or unfolds.
    return html`<article class="card" aria-label=${name}>
      <div class="d-flex align-items-center">
        ${
          mayTick
            ? html`<label class="item flex-fill">
                ${this.ticked.box(approver, inOneLine(name, levelName(approver.levelNo)))} ${lines}
              </label>`
            : html`<div class="item flex-fill">${lines}</div>`
        }
        <button class="btn btn-icon me-1" aria-label=${t('Nominees')} aria-expanded=${isUnfolded} @click=${toggle}>
          ${isUnfolded ? html`<i class="bi bi-chevron-up"></i>` : html`<i class="bi bi-chevron-down"></i>`}
        </button>
      </div>
      ${isUnfolded ? view('approverNominees', { award, approver, status, onOpen }) : nothing}
    </article>`
  }

  private approvals(history: History) {
    const { approver, isPublished } = history
    // Keyed by the history object, so that a newly fetched history builds a new view, which asks
    // for the missing votes again.
    return html`
      ${isPublished ? nothing : keyed(history, view('missingVotes', { award: this.award, history }))}
      ${chips({
        label: t('Decision'),
        value: this.status,
        choices: (['Approved', 'Rejected'] as const).map(value => ({ value, label: t(value) })),
        onChange: status => this.show('approval', status),
      })}
      ${
        approver.length
          ? html`<div class="stack">${approver.map(one => this.approverCard(one, !isPublished))}</div>`
          : emptyState({ title: t('No approvers') })
      }`
  }

  private content = (history: History) => {
    if (this.tab === 'approval') return this.approvals(history)
    const all = nominationsOf(this.award, history.nominee)
    const onOpen = this.openNomination
    return this.tab === 'finalized'
      ? nominationCards(
          all.filter(one => isIn(one, 'Finalized')),
          { onOpen, empty: t('Nothing is finalized yet') },
        )
      : nominationCards(all, { onOpen, empty: t('No nominations') })
  }

  private selectionBar() {
    const all = this.history.value?.approver ?? []
    // These two are drawn under moderation alone; the reminder is offered without it.
    const decisions = [
      { label: t('Reject all'), run: () => this.decideAll(false), isDanger: true },
      { label: t('Approve all'), run: () => this.decideAll(true) },
    ]
    return this.ticked.bar(
      all,
      all.length,
      html`<button class="btn btn-primary" @click=${this.remind}>${t('Send reminder')}</button>
        ${this.isModerated ? html`<div class="d-flex gap-2 w-100">${awardButtons(decisions)}</div>` : nothing}`,
    )
  }

  /**
   * Drawn only while mayAct holds and no approver is ticked. The hint needs moderation as well,
   * but the button stands either way.
   */
  private publishBar() {
    const { mayPublish } = this
    return html`<section class="app-actions" aria-label=${t('Publishing')}>
      ${
        this.isModerated
          ? html`<p class="box justify-content-between mb-2">
              ${t(mayPublish ? 'Press publish button to make this award live' : notYet)}
              ${mayPublish ? html`<a class="btn btn-link" href="#rnrFinalizeNomination">${t('Edit')}</a>` : nothing}
            </p>`
          : nothing
      }
      ${this.publishButton()}
    </section>`
  }

  override render() {
    return html`
      <main class="app-main">
        ${this.head(this.hrRows())}
        ${tabs({
          label: t('Award history'),
          value: this.tab,
          choices: [
            { value: 'nomination', label: t('Nominations') },
            { value: 'approval', label: t('Approvals') },
            { value: 'finalized', label: t('Finalized') },
          ],
          onChange: tab => this.show(tab, this.status),
        })}
        ${this.history.show(this.content)}
      </main>
      ${this.ticked.rows.length ? this.selectionBar() : this.mayAct ? this.publishBar() : nothing}`
  }
}
