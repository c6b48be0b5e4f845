/*
 * Collects a team name, a comment and at least two members, stores them through `addTeam` and then
 * steps back in the history. The form's values are the only state: the search field adds to
 * `members` through `add`, each row takes itself out through `drop`, and `submitTeam` sends
 * nothing of a member but the code. The trimmed name and comment stay behind in
 * `sessionVars.rnrNewTeam` once the team is stored.
 */
import { dotted } from '#base/lines'
import { sessionVars } from '#base/vars'
import { colleagueField } from '#features/growth/rewards/colleagueField'
import { showEmployeeRnRProfile } from '#features/growth/rewards/showProfile'
import { tell } from '#frame/popups'
import { html, t } from '#frame/view'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { avatar } from '#ui/person'
import { AwardPage } from '../awardInHand'
import { toastDone } from '../nomination/decide'
import { addTeam, findNominees, type NominatingColleague } from './nominate.server'
import { remembering } from './rules'

/**
 * The form's check and the field's `maxLength` share it, so they can't drift apart. Untrimmed text
 * is measured: 500 characters pass, 501 don't, even if the last is a space.
 */
const commentLimit = 500

/** Forms a team that can then be nominated. */
export default class RnrCreateTeamLayout extends AwardPage {
  /**
   * A check gives `false` where the value is fine, else its message. A name of spaces alone counts
   * as missing.
   */
  private form = new Form(
    this,
    { teamName: '', comment: '', members: [] as NominatingColleague[] },
    ({ teamName, comment, members }) => ({
      teamName: !teamName.trim() && 'Please enter a team name.',
      members: members.length < 2 && 'Please add at least two members.',
      comment: comment.length > commentLimit && 'The comment is too long.',
    }),
    { keepAs: () => 'new team' },
  )
  /**
   * Answers last as long as this page. A search that fails leaves no answer behind, so the same
   * text is asked again.
   */
  private findNominees = remembering(text => findNominees(this.award.badgeId, text))

  /**
   * Colleagues are compared by code, as a new search may bring the same person as another object.
   * A cleared field gives `undefined`, which matches no code and adds nothing.
   */
  private add = (colleague?: NominatingColleague) => {
    const { members } = this.form.values
    if (members.some(({ code }) => code === colleague?.code)) tell('You have already added this employee')
    else if (colleague) this.form.set({ members: [...members, colleague] })
  }

  /**
   * If the send throws, none of the later steps run, so the typed values and the page stay.
   */
  private submitTeam = async () => {
    const message = await this.form.send(({ teamName, comment, members }) =>
      addTeam({
        teamName: teamName.trim(),
        comment: comment.trim(),
        teamMembers: members.map(({ code }) => code),
      }),
    )
    toastDone(message || 'success')
    // Read before the reset below, which would leave nothing to hand on.
    const { teamName, comment } = this.form.values
    sessionVars.rnrNewTeam = { teamName: teamName.trim(), comment: comment.trim() }
    this.form.reset()
    if (!this.signal.aborted) history.back()
  }

  /**
   * Compares objects, not codes: the row holds the very object that is in `members`.
   */
  private drop(member: NominatingColleague) {
    this.form.set({ members: this.form.values.members.filter(other => other !== member) })
  }

  private memberRow = (member: NominatingColleague) => html`<div class="d-flex align-items-center">
    <button class="list-group-item list-group-item-action px-0" type="button" @click=${() => showEmployeeRnRProfile(member.code)}>
      ${avatar(member.name, member.photo)}
      <span><b>${member.name}</b><small>${dotted(member.code, member.department)}</small></span>
    </button>
    <button
      class="btn btn-icon"
      type="button"
      aria-label=${`${t('Remove')} ${member.name}`}
      @click=${() => this.drop(member)}
    >
      <i class="bi bi-x-lg"></i>
    </button>
  </div>`

  /**
   * The search field's value is `undefined` at each drawing, since a choice goes to the list below
   * it. The button stands outside the form and submits it through `form="team_form"`, so that id
   * must match.
   */
  override render() {
    const { members } = this.form.values
    return html`
      <main class="app-main">
        <form class="card card-body form" id="team_form" novalidate @submit=${submitting(this.submitTeam)}>
          ${field({ label: t('Team name'), maxLength: 100, ...this.form.bind('teamName') })}
          ${colleagueField({ ...this.form.mark('members'), label: t('Add a member'), value: undefined, find: this.findNominees, onChange: this.add })}
          <div class="list-group" ?hidden=${!members.length}>${members.map(this.memberRow)}</div>
          ${field({
            label: t('Comment'),
            type: 'textarea',
            maxLength: commentLimit,
            hasCounter: true,
            ...this.form.bind('comment'),
          })}
        </form>
      </main>
      <div class="app-actions"><button class="btn btn-primary w-100" form="team_form">${t('Create team')}</button></div>`
  }
}
