/*
 * Shows one person's profile: name and designation, a way to their reactions, and their badges on
 * two tabs. One fetch, which follows the employee code, brings both sides, so changing tabs needs
 * no further request. A second fetch concerns the user and not the person shown, and only decides
 * whether the wallet link appears. Pressing a badge opens it in a popup.
 */
import { dotted, inOneLine } from '#base/lines'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { dayName } from '#ui/dayName'
import { Following } from '#ui/following'
import { longList } from '#ui/longList'
import { avatar } from '#ui/person'
import { coming, emptyState, Fetched } from '#ui/states'
import { tabs } from '#ui/tabs'
import { badgePicture } from '../badgePicture'
import { companyWord } from '../configuration'
import { getMyDashboardDetails } from '../dashboard/dashboard.server'
import type { GivenBadge } from '../rewards.server'
import { walletLink } from '../wallet'
import { getUserProfileInformation, type Profile } from './leaderBoard.server'

/** The badges that one person has received and given. */
export default class RnrLeaderBoardProfile extends View<{ employeeCode: string }> {
  /**
   * Used both as the tab's value and as the key into the profile, so its two words must stay the
   * names of the profile's fields.
   */
  @state() private side: 'received' | 'given' = 'received'
  private profile = new Following(this, () => this.options.employeeCode, getUserProfileInformation)
  /** The user's own rewards say whether there is a wallet. */
  private own = new Fetched(this, getMyDashboardDetails)

  override render() {
    return this.profile.show(profile => html`${this.person(profile)} ${this.badges(profile)}`, {
      empty: { title: t('No badges yet') },
    })
  }

  /**
   * The code comes from the options, because the fetched profile does not carry one.
   */
  private person({ name, photo, designation }: Profile) {
    const { employeeCode } = this.options
    return html`<div class="stack mb-3">
      <div class="card">
        <div class="item">
          ${avatar(name, photo, 'lg')}
          <span><b>${name}</b><small>${dotted(employeeCode, designation)}</small></span>
          <button class="btn btn-link btn-sm px-0" @click=${() => showPopup('rnrAllReactions', { employeecode: employeeCode })}>
            ${t('Reactions')}
          </button>
        </div>
      </div>
      ${this.wallet()}
    </div>`
  }

  /**
   * Drawn apart from the profile, so a slow answer about the user's own rewards does not hold up
   * the person's card.
   */
  private wallet() {
    const { value, isLoading, error } = this.own
    if (isLoading) return coming
    // A failed fetch shows the link too: not knowing is no reason to hide a wallet that the user
    // may have.
    return value?.advantageClubEnabled || error ? walletLink() : nothing
  }

  private badges(profile: Profile) {
    // Both tabs show their counts, but only the chosen side is listed. A person with 4 received
    // and 0 given sees the empty state under the second tab.
    const badges = profile[this.side]
    return html`
      ${tabs({
        label: t('Badges'),
        value: this.side,
        choices: [
          { value: 'received', label: companyWord('Received'), count: profile.received.length },
          { value: 'given', label: companyWord('Given'), count: profile.given.length },
        ],
        onChange: side => {
          this.side = side
        },
      })}
      ${
        badges.length ? longList(badges, given => this.row(given)) : emptyState({ title: t('No badges yet') })
      }`
  }

  private row(given: GivenBadge) {
    const { badge, giver, receiver } = given
    // Names the other person of the pair, since the one shown is already known: the giver on the
    // received side, the receiver on the given side.
    const other =
      this.side === 'received'
        ? `${t('From', 'a person')} ${giver.name}`
        : `${t('To', 'a person')} ${receiver.name}`
    // The popup gets the whole record, so it can draw the badge without a fetch of its own here.
    return html`<button class="list-group-item list-group-item-action" @click=${() => showPopup('rnrBadgeProfilePopup', { given })}>
      ${badgePicture(badge.image)}
      <span><b>${badge.name}</b><small>${inOneLine(other, dayName(badge.createdDate))}</small></span>
      <i class="bi bi-chevron-right"></i>
    </button>`
  }
}
