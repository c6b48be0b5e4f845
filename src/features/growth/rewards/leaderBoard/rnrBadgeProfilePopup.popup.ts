/*
 * Shows one given badge as a card in a sheet, titled with the badge's name or, where that is
 * empty, with the word "Badge".
 */
import { t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { badgeCard } from '../feed/badgeCard'
import type { GivenBadge } from '../rewards.server'

/** One badge of a person's profile. */
export default class RnrBadgeProfilePopup extends View<{ given: GivenBadge }> {
  override render() {
    const { given } = this.options
    return sheet(this, { title: given.badge.name || t('Badge'), body: badgeCard(given, { isInPopup: true }) })
  }
}
