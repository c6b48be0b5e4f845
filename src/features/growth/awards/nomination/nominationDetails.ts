/*
 * Draws one nomination with its comments, votes and jurors, and lets the user comment or decide.
 * `getDetails` gathers what the page depends on, including whether a vote or HR's word is awaited,
 * and `render` turns that into sections and buttons through `partsFor`. A decision raises
 * `decisionsMade` and loads the details anew; a plain comment only loads the details again.
 */
import { keyed } from 'lit/directives/keyed.js'
import { getEmployeeCode } from '#base/identity'
import { inOneLine, lines } from '#base/lines'
import { view } from '#frame/slot'
import { html, nothing, state, t } from '#frame/view'
import { fileRow } from '#ui/attachments'
import { badge } from '#ui/badge'
import { momentName } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { avatar, faceOf } from '#ui/person'
import { section } from '#ui/section'
import { Fetched, failedLine } from '#ui/states'
import { NominationPage, statusIds } from '../awardInHand'
import { type AwardNomination, nominationsOf, waitsForHR } from '../nominations'
import { awardRoles } from '../roles'
import { awardButtons, awardName, levelName, nominationLines, nomineeLines } from '../rows'
import { awaitedVote, commentName, hrActions, toastDone, voteActions } from './decide'
import {
  type AwardComment,
  type AwardDetails,
  approveRejectNominee,
  entryKinds,
  getNomineeDetailWithComments,
  getRnrStatusList,
} from './nomination.server'
import { hasVoted, isVoteAt, partsFor, type Viewer } from './rules'

/** One nomination, of a person or of a team: why, what the jury says, and what the user may do about it. */
export abstract class NominationDetails extends NominationPage {
  /**
   * The draft goes by the name that the decision buttons look up, so a comment typed here but not
   * sent becomes the opening text of their question.
   */
  private form = new Form(this, { comment: '' }, undefined, {
    keepAs: () => commentName(this.handed.nomineeDetails),
  })
  /** The votes and the jurors are read anew after each. */
  @state() private decisionsMade = 0

  private details = new Fetched(this, () => this.getDetails(), { isAddedTo: true })
  private statusList = new Fetched(this, getRnrStatusList)

  /**
   * The award's fields are spread first, so the list's `statusId` and the page's own `levelNo` win
   * over fields of the same name.
   */
  private get viewer(): Viewer {
    const { view, statusId, awardData } = this.handed
    return { ...awardData, view, statusId, levelNo: this.levelNo }
  }

  /**
   * Details and the awaited vote load side by side. If the details fail, the load fails; if the
   * search for the vote fails, only the vote buttons are missing.
   */
  private async getDetails() {
    const { nomineeDetails, awardData, view, statusId } = this.handed
    const { nomineeId } = nomineeDetails
    // Who has just voted isn't asked anew: the next level's turn would look as if the vote had been lost.
    const mayWait = !this.decisionsMade
    // A nomination opened from the pending list is itself the one that waits, so that list isn't
    // fetched again.
    const isFromPending = view === 'approve' && statusId === statusIds.pending
    const [details, found] = await Promise.all([
      getNomineeDetailWithComments(nomineeId),
      // It can be read without the vote.
      mayWait && !isFromPending ? awaitedVote(nomineeId).catch(() => undefined) : undefined,
    ])
    const isVoted = hasVoted(details.comments, getEmployeeCode(), this.levelNo)
    // Opened from the pending list, with no vote yet at this level: the handed nomination. After a
    // vote here `mayWait` is false and `found` is undefined, so the vote buttons go.
    const awaited = isFromPending && mayWait && !isVoted ? nomineeDetails : found
    // Team awards give one row per member, which `nominationsOf` folds into a team. If no row
    // belongs to this award, the handed nomination stands in.
    const [nomination = nomineeDetails] = nominationsOf(awardData, details.nominees)
    // The page of all jurors goes by it, too.
    nomineeDetails.pendingLevelNo = nomination.pendingLevelNo
    // The roles are asked for only when the jury is stuck and nothing is decided yet.
    const isForHR = waitsForHR(nomination) && (await awardRoles()).isHR
    return { ...details, nomination, awaited, isForHR }
  }

  /**
   * The count must rise before the load, because `getDetails` reads it to skip the search for an
   * awaited vote.
   */
  private onDecided = () => {
    this.form.reset()
    this.decisionsMade++
    return this.details.loadAnew()
  }

  /**
   * Sent as `entryKinds.comment`, so it never counts as a vote in `hasVoted`. `decisionsMade`
   * stays as it is, and the votes and jurors aren't built again.
   */
  private addJuryComment = async () => {
    if (!this.form.values.comment.trim()) return
    const { badgeId, nomineeId } = this.handed.nomineeDetails
    const message = await this.form.send(({ comment }) =>
      approveRejectNominee({ badgeId, nomineeId, comment, statusId: entryKinds.comment }),
    )
    toastDone(message)
    this.form.reset()
    this.details.load()
  }

  /**
   * Empty entries among the supporting files are dropped, so they draw no row.
   */
  private head(nomination: AwardNomination, { reason, supportingDataURl }: AwardDetails) {
    return html`
      <section class="card">
        <div class="item">${nominationLines(nomination)}</div>
        <div class="card-body form pt-0">
          ${facts({ Award: awardName(this.handed.awardData), 'Nominated by': nomination.nominatorName })}
          ${reason ? html`<div><small>${t('Justification')}</small><div>${lines(reason)}</div></div>` : nothing}
          ${supportingDataURl.filter(Boolean).map(fileRow)}
        </div>
      </section>
      ${
        nomination.teamMembers
          ? section(
              { title: t('Team members') },
              html`<ul class="list-group">
                ${nomination.teamMembers.map(member => html`<li class="list-group-item">${nomineeLines(member)}</li>`)}
              </ul>`,
            )
          : nothing
      }`
  }

  private commentRow = ({
    approverName,
    approverEmpCode,
    levelNo,
    statusId,
    comment,
    createdDate,
  }: AwardComment) => {
    // The names of the statuses load separately; until they arrive an entry is drawn without its
    // badge.
    const status = this.statusList.value?.find(one => one.statusId === statusId)?.statusDescription
    return html`<li class="list-group-item align-items-start">
      ${avatar(approverName, faceOf(approverEmpCode))}
      <span>
        <b>${approverName}</b>
        <small>${inOneLine(levelName(levelNo), momentName(createdDate))}</small>
        ${lines(comment)}
      </span>
      ${status && statusId !== entryKinds.comment ? badge(statusId === entryKinds.reject ? 'danger' : 'success', status) : nothing}
    </li>`
  }

  private commentBox() {
    return html`<form class="d-flex align-items-center gap-2" novalidate @submit=${submitting(this.addJuryComment)}>
      <div class="flex-fill">
        ${field({ label: t('Jury comment'), type: 'textarea', ...this.form.bind('comment'), id: 'jury_comment_h' })}
      </div>
      <button class="btn btn-light btn-icon" aria-label=${t('Send')} ?disabled=${!this.form.values.comment.trim()}>
        <i class="bi bi-send"></i>
      </button>
    </form>`
  }

  /**
   * The section stays away only if there is neither a comment nor a box to write one.
   */
  private comments(comments: AwardComment[], hasBox: boolean) {
    if (!comments.length && !hasBox) return nothing
    return section(
      { title: t('Comments') },
      html`<div class="stack">
        ${failedLine(this.statusList, t('The names of the decisions did not load'))}
        ${comments.length ? html`<ul class="list-group">${comments.map(this.commentRow)}</ul>` : nothing}
        ${hasBox ? this.commentBox() : nothing}
      </div>`,
    )
  }

  /**
   * A new key makes lit discard both views and build fresh ones, which fetch again.
   */
  private votes() {
    const { jury, viewer } = this
    return keyed(
      this.decisionsMade,
      html`${view('juryVotes', { nomineeId: jury.nomineeId, viewer })}
      ${section({ title: t('Jury members'), all: { route: 'rnrJuryMemberLayout' } }, view('juryMemberListView', jury))}`,
    )
  }

  /**
   * HR's buttons take precedence if the user could also vote. `isShown` keeps the justification
   * out of the question, as `head` already draws it.
   */
  private actions(nomination: AwardNomination, isForHR: boolean, hasVoteButtons: boolean) {
    if (!isForHR && !hasVoteButtons) return nothing
    const actions = (isForHR ? hrActions : voteActions)(this, nomination, this.onDecided, {
      isShown: true,
    })
    return html`<section class="app-actions" aria-label=${t('Decision')}>
      ${isForHR ? html`<p class="mb-2">${t('The jury could not settle this. Does the nomination pass?')}</p>` : nothing}
      <div class="d-flex gap-2">
        ${awardButtons(actions, 'btn-primary')}
      </div>
    </section>`
  }

  override render() {
    const details = this.details.value
    if (!details || this.details.error)
      return html`<main class="app-main">${this.details.show(() => html``)}</main>`
    const { nomination, awaited, isForHR } = details
    const { awardData, nomineeDetails } = this.handed
    // Say a juror's vote is awaited at level 2 of a panel-wise award. Until it is cast, approvals
    // and rejections of level 2 are left out, while those of level 1 and plain comments of level 2
    // stay. An awaited level of 0 falls back to the award's own.
    const parts = partsFor(this.viewer, hasVoted(details.comments, getEmployeeCode(), this.levelNo))
    // The others' decisions would tell a juror the votes that are kept back until the own one.
    const comments = details.comments.filter(
      entry =>
        parts.votes ||
        !awardData.isPanelWise ||
        !awaited ||
        !isVoteAt(awaited.levelNo || awardData.levelNo, entry),
    )
    return html`
      <main class="app-main">
        ${this.head(nomination, details)} ${this.comments(comments, parts.commentBox)}
        ${keyed(this.decisionsMade, view('missingVotes', { award: awardData, nomineeId: nomineeDetails.nomineeId }))}
        ${parts.votes ? this.votes() : nothing}
      </main>
      ${this.actions(nomination, isForHR, !!awaited)}`
  }
}
