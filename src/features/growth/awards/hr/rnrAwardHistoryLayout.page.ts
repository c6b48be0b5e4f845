import { keyed } from 'lit/directives/keyed.js'
import { dotted, inOneLine } from '#base/lines'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { confirm, tell } from '#frame/popups'
import { view } from '#frame/slot'
import { giveUp, lossUnder, unsentAt } from '#frame/unsent'
import { html, nothing, state, t } from '#frame/view'
import { Selection } from '#ui/selection'
import { emptyState, Fetched, failedLine } from '#ui/states'
import { switchRow } from '#ui/switchRow'
import { chips, tabs } from '#ui/tabs'
import { AwardPage } from '../awardInHand'
import type { AwardApprover } from '../awards.server'
import { commentName, toastDone } from '../nomination/decide'
import { checkPublishPossible, isIn, nominationName, nominationsOf } from '../nominations'
import { awardButtons, awardHead, awardName, levelName, linkRow, nominationCards } from '../rows'
import { decideAll, remind } from './forApprovers'
import { type ApprovalStatus, getHRConfig, type History, publishAward, setHRConfig } from './hr.server'
import { type HistoryTab, historyOf } from './openHistory'

const notYet = 'Finalize all employees to publish this award'

/** A juror may sit on several levels. */
const rowKey = ({ approverEmpCode, levelNo }: AwardApprover) => `${levelNo}/${approverEmpCode}`

/** What became of an award's nominations, and HR's way from there to publishing. */
export default class RnrAwardHistoryLayout extends AwardPage {
  @state() private tab = sessionVars.rnrCurrentHistoryTab ?? 'nomination'
  @state() private status = sessionVars.rnrHistoryApprovalStatus ?? 'Approved'
  /** The keys of the approvers whose nominees show. */
  @state() private unfolded: string[] = []

  private history = new Fetched(this, () => historyOf(this.award))
  private rnrHRConfig = new Fetched(this, () => getHRConfig(this.award.badgeId))
  private ticked = new Selection(this, rowKey)

  /** HR comes from a list of open awards, so this holds until the history says otherwise. */
  private get isOpenToHR() {
    return this.handed.view === 'hr' && !this.history.value?.isPublished
  }

  /** Without the award's configuration HR's actions are off. */
  private get mayAct() {
    return this.isOpenToHR && !!this.history.value && !!this.rnrHRConfig.value
  }

  private get isModerated() {
    return this.mayAct && !!this.rnrHRConfig.value?.isEnabled
  }

  private get mayPublish() {
    return checkPublishPossible(this.history.value?.nominee ?? [])
  }

  private show(tab: HistoryTab, status: ApprovalStatus) {
    this.tab = sessionVars.rnrCurrentHistoryTab = tab
    this.status = sessionVars.rnrHistoryApprovalStatus = status
    this.unfolded = []
    this.ticked.choose([])
  }

  private moderate = async (isEnabled: boolean) => {
    await setHRConfig(this.award.badgeId, isEnabled)
    this.rnrHRConfig.value = { isEnabled }
    this.requestUpdate()
  }

  private remind = async () => {
    if (await remind(this.award, this.ticked.rows)) this.ticked.choose([])
  }

  private async decideAll(isApproval: boolean) {
    if (!(await decideAll(this.award, this.ticked.rows, isApproval))) return
    this.ticked.choose([])
    this.unfolded = []
    this.history.load()
  }

  private publishNomineeHandler = async () => {
    const all = nominationsOf(this.award, this.history.value!.nominee)
    if (!this.mayPublish) {
      const open = all.filter(one => !isIn(one, 'Rejected') && !isIn(one, 'Finalized'))
      const names = open.map(nominationName).join(', ')
      const message = [t(notYet), names && t('Still open: {names}', { names })].filter(Boolean).join('\n')
      return tell(message, textMessages.messageTitle.errorTitle)
    }
    const winners = all.filter(one => isIn(one, 'Finalized')).map(nominationName)
    // Once it is published, nobody can send a comment on one of its nominations.
    const commented = all.filter(one => unsentAt(commentName(one)))
    const question = {
      title: t('Publish this award?'),
      message:
        lossUnder(commented.map(nominationName).join(', ')) ?? [awardName(this.award), ...winners].join('\n'),
      btnText: t('Publish'),
    }
    if (!(await confirm(question))) return
    toastDone(await publishAward(this.award.badgeId))
    giveUp(...commented.map(commentName))
    this.history.loadAnew()
  }

  private hrRows() {
    if (!this.isOpenToHR || this.rnrHRConfig.error) return nothing
    // Both rows stand from the start: what comes late would move the tabs away.
    return html`
      ${switchRow({
        label: t('HR moderation'),
        detail: t('HR can decide for the jury'),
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
      this.unfolded = isUnfolded ? this.unfolded.filter(other => other !== key) : [...this.unfolded, key]
    }
    const { award, status, openNomination: onOpen } = this
    const lines = html`<span>
      <b>${name}</b><small>${dotted(approver.approverEmpCode, levelName(approver.levelNo))}</small>
    </span>`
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
    return html`
      ${isPublished ? nothing : keyed(history, view('missingVotes', { award: this.award }))}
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
      <button class="btn w-100 ${mayPublish ? 'btn-primary' : 'btn-light'}" @click=${this.publishNomineeHandler}>
        ${t('Publish')}
      </button>
    </section>`
  }

  override render() {
    return html`
      <main class="app-main">
        <div class="stack mb-3">
          ${awardHead(this.award, this.hrRows())}
          ${this.isOpenToHR ? failedLine(this.rnrHRConfig, t("HR's settings of this award did not load")) : nothing}
          ${this.history.value?.isPublished ? html`<p class="box"><i class="bi bi-check-circle"></i>${t('The winners are published.')}</p>` : nothing}
        </div>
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
