/*
 * Lets the user nominate a colleague, or a team where the award is for teams, with a reason and up
 * to five files. Files are uploaded on their own, and nominating sends only their stored names.
 * After success form and files are emptied and the list of nominations is loaded again. A team
 * that was just created is taken from sessionVars once and filled in.
 */
import { getCompanyCode } from '#base/identity'
import { sessionVars } from '#base/vars'
import { photosAndDocuments } from '#device/chosenFiles'
import { colleagueField } from '#features/growth/rewards/colleagueField'
import { showEmployeeRnRProfile } from '#features/growth/rewards/showProfile'
import { navigate } from '#frame/pages'
import { view } from '#frame/slot'
import { html, nothing, t } from '#frame/view'
import { Attachments } from '#ui/attachments'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { searchField } from '#ui/searchList'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { AwardPage } from '../awardInHand'
import { getNomineesList } from '../awards.server'
import { openHistory } from '../hr/openHistory'
import { toastDone } from '../nomination/decide'
import { nominationsOf } from '../nominations'
import { awardHead, linkRow, nominationCards, nomineeLines } from '../rows'
import {
  addNominee,
  findMyTeams,
  findNominees,
  type NominatingColleague,
  type NominatingTeam,
  uploadSupportingFile,
} from './nominate.server'
import { attachmentName, remembering } from './rules'

/**
 * The award decides which of colleague and team is required.
 */
interface Values {
  colleague?: NominatingColleague
  team?: NominatingTeam
  reason: string
}

interface SupportingFile {
  name: string
  storedName: string
}

/** Proposes a person, or one of the user's teams, for an award. */
export default class RnrAwardNominationForm extends AwardPage {
  /**
   * isMyTeam picks the one choice that is checked, so the form does not complain about the field
   * it does not show. The draft's key holds the badgeId, which keeps the words for one award out
   * of another's form.
   */
  private form = new Form<Values>(
    this,
    { reason: '' },
    ({ colleague, team, reason }) => ({
      colleague: !this.award.isMyTeam && !colleague && 'Please choose an employee.',
      team: this.award.isMyTeam && !team && 'Please choose a team.',
      reason: !reason.trim() && 'Please enter a justification.',
    }),
    { keepAs: () => `award ${this.award.badgeId}` },
  )
  private files: Attachments<SupportingFile> = new Attachments(this, file => this.upload(file), {
    limit: 5,
    takes: { endings: photosAndDocuments },
    hint: t('Up to 5 files'),
    photo: false,
    // The list shows this name, while storedName is what the nomination sends.
    nameOf: ({ name }) => name,
  })
  private nominations = new Fetched(this, async () => nominationsOf(this.award, await getNomineesList()), {
    isAddedTo: true,
  })
  /**
   * Wrapped once as a field; wrapped in render, each redraw would get a new function.
   */
  private findNominees = remembering(text => findNominees(this.award.badgeId, text))
  private findMyTeams = remembering(findMyTeams)

  protected override async firstUpdated() {
    const made = sessionVars.rnrNewTeam
    // Emptied before the first wait and before the award is checked, so a later visit does not
    // fill in the same team again.
    sessionVars.rnrNewTeam = undefined
    if (!made || !this.award.isMyTeam) return
    // Why they belong together is mostly why they should win.
    if (!this.form.values.reason.trim()) this.form.set({ reason: made.comment })
    // Filling in the team is only a help: a failed search leaves it unchosen, and the user can
    // still pick it by hand.
    const teams = await findMyTeams(made.teamName).catch(() => [])
    // The search may give similar names too: of 'Nova Two' and 'Nova', a team made as 'Nova' takes
    // the second.
    const team = teams.find(({ label }) => label === made.teamName)
    if (team) this.form.set({ team })
  }

  private async upload(file: File) {
    // Built before the upload, since the entry in the list and the stored file both need it.
    const name = attachmentName(
      getCompanyCode(),
      file,
      this.files.data.map(one => one.name),
    )
    return { name, storedName: await uploadSupportingFile(file, name) }
  }

  /**
   * A failed request throws out of the await, so words and files stay for another try; they are
   * cleared only once the nomination went through.
   */
  private nominate = async () => {
    const message = await this.form.send(({ colleague, team, reason }) =>
      addNominee({
        badgeId: this.award.badgeId,
        nomineeEmpCode: colleague?.code ?? '',
        nominationTeamId: team?.value ?? 0,
        reason: reason.trim(),
        attachments: this.files.data.map(({ storedName }) => storedName),
      }),
    )
    toastDone(message)
    this.form.reset()
    this.files.clear()
    this.nominations.load()
  }

  private teamFields() {
    // Undefined until a team is chosen. The member buttons below need their type, as a button
    // without one would submit the form around it.
    const members = this.form.values.team?.teamMembers
    return html`
      ${searchField({ ...this.form.bind('team'), label: t('Team'), choices: this.findMyTeams, leastLength: 3, delay: 700 })}
      ${
        members
          ? html`<div class="list-group" role="group" aria-label=${t('Team members')}>
              ${members.map(
                member => html`<button
                  class="list-group-item list-group-item-action px-0"
                  type="button"
                  @click=${() => showEmployeeRnRProfile(member.nomineeEmpCode)}
                >
                  ${nomineeLines(member)}
                </button>`,
              )}
            </div>`
          : nothing
      }`
  }

  /**
   * The submit button stands outside the form and reaches it through the id nomination_form, so
   * the two have to be changed together.
   */
  override render() {
    const { award } = this
    return html`
      <main class="app-main">
        ${awardHead(
          award,
          html`${linkRow(t('Award history'), () => openHistory(award, this.signal))}
          ${award.isMyTeam ? linkRow(t('Create a team'), () => navigate('rnrCreateTeamLayout')) : nothing}`,
        )}
        <form class="card card-body form mt-2" id="nomination_form" novalidate @submit=${submitting(this.nominate)}>
          ${award.isMyTeam ? this.teamFields() : colleagueField({ ...this.form.bind('colleague'), find: this.findNominees })}
          ${field({ label: t('Justification'), type: 'textarea', maxLength: 2000, ...this.form.bind('reason') })}
          ${this.files.show()}
        </form>
        ${section(
          { title: t('Nominated so far') },
          this.nominations.show(all =>
            nominationCards(all, { onOpen: this.openNomination, empty: t('No nominations') }),
          ),
        )}
        ${view('rnrBreadcrumbsListView', this.handed)}
      </main>
      <div class="app-actions"><button class="btn btn-primary w-100" form="nomination_form">${t('Nominate')}</button></div>`
  }
}
