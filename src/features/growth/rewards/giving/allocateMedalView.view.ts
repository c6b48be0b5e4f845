/*
 * Lets the giver pick a badge, a colleague and a reason, and sends them as one award. The form
 * holds all three values; the details follow the badge and colleague in it and supply the
 * approvers, who are listed under the fields and named in the question before sending. The tiles
 * and the select both go through `choose`, so they cannot show different badges.
 */
import { oneAtATime } from '#base/oneAtATime'
import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { asGiven, type Id, isSameId } from '#server/read'
import { select } from '#ui/choices'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { Fetched } from '#ui/states'
import { badgePicture } from '../badgePicture'
import { colleagueField } from '../colleagueField'
import { type RewardColleague, searchColleagues } from '../rewards.server'
import { approvalProcess, askAndGive, badgeRow, givingPage, reasonText } from './formParts'
import { assignBadgeToEmployee, type Badge, getBadgesList, getSelectedBadgeDetails } from './giving.server'

const { messageTitle } = textMessages

/**
 * Handed to the colleague field as `refuse` for as long as no badge is chosen.
 */
const badgeFirst = () => tell('Please select badge first.', messageTitle.errorTitle)

/** The form in which the giver picks the badge. */
export default class AllocateMedalView extends View {
  private badges = new Fetched(this, getBadgesList)
  private form = new Form(
    this,
    { badgeId: '' as Id, colleague: undefined as RewardColleague | undefined, reason: '' },
    ({ badgeId, colleague, reason }) => ({
      badgeId: !badgeId && 'Select badge first.',
      colleague: !colleague && 'Select employee from auto complete drop down first.',
      reason: reason.trim() ? reasonText.fault?.(reason) : 'Please provide reason to give this badge.',
    }),
  )
  private details = new Following(
    this,
    () => {
      // No badge gives false instead of a query. With a badge alone the code is undefined; once a
      // colleague is picked the query changes and the approvers can be named.
      const { badgeId, colleague } = this.form.values
      return !!badgeId && { badgeId, AllocatedEmployeeCode: colleague?.code }
    },
    getSelectedBadgeDetails,
  )

  private async choose(badgeId: Id) {
    // The colleague goes with the old badge, so the giver picks one anew for each badge. The
    // reason stays.
    this.form.set({ badgeId, colleague: undefined })
    // `aria-pressed` moves to the new tile only with the render; without the wait, the query below
    // would find the tile pressed before.
    await this.updateComplete
    this.querySelector('.tile[aria-pressed=true]')?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }

  private give = oneAtATime(async () => {
    if (!this.form.check()) return
    // The check above has refused a missing colleague, which is what the `!` on it relies on.
    const give = () =>
      this.form.send(({ badgeId, colleague, reason }) =>
        assignBadgeToEmployee({ allocatedEmployeeCode: colleague!.code, description: reason, badgeId }),
      )
    // Approvers that have not loaded leave the question without names. Only a given badge empties
    // the form; after a "no" or a refusal everything typed stays for another try.
    if (await askAndGive(give, this.details.value?.approvers)) this.form.reset()
  })

  override render() {
    const empty = { title: t('No badges to give'), text: t('Badges that you may give appear here.') }
    const fields = this.badges.show(badges => this.fields(badges), { empty })
    // With an empty list, or one not loaded yet, no `give` is passed and the page has no buttons.
    return givingPage(fields, this.badges.value?.length ? this.give : undefined)
  }

  private fields(badges: Badge[]) {
    const { badgeId, colleague } = this.form.values
    // Undefined while nothing is picked; the same object then marks the tile, sets the select's
    // value and unlocks the colleague field.
    const chosen = badges.find(badge => isSameId(badge.badgeId, badgeId))
    const choices = badges.map(badge => ({ value: badge.badgeId, label: badge.badgeName || t('Badge') }))
    return html`
      <h2>${t('Which badge?')}</h2>
      <div class="strip rnr-tiles" role="group" aria-label=${t('Badges')}>
        ${badges.map(
          badge => html`<button
            class="tile"
            type="button"
            aria-pressed=${badge === chosen}
            @click=${() => this.choose(badge.badgeId)}
          >
            ${badgePicture(badge.badgeImage)}${badge.badgeName || t('Badge')}
          </button>`,
        )}
      </div>
      ${select({
        ...this.form.bind('badgeId'),
        label: t('Badge'),
        empty: t('Select'),
        value: chosen?.badgeId,
        choices,
        onChange: id => this.choose(asGiven(id, choices)),
      })}
      ${chosen ? badgeRow(chosen) : nothing}
      <h2 class="mt-2">${t('For whom?')}</h2>
      ${colleagueField({ find: searchColleagues, refuse: chosen ? undefined : badgeFirst, ...this.form.bind('colleague') })}
      ${field({ label: t('Reason'), type: 'textarea', ...this.form.bind('reason') })}
      ${colleague ? approvalProcess(this.details) : nothing}`
  }
}
