/*
 * Reports what users open in rewards to analytics: the action's key picks its sentence from one
 * table, and who and when are appended. Opening the page to give a badge also reports itself.
 */
import { track, whoAndWhen } from '#device/analytics'
import { navigate } from '#frame/pages'

const labels = {
  rnr_view_all_click: 'RNR view all on home page clicked by',
  rnr_navigate_allocate_badge_page: 'RNR badge allocation navigate by',
  rnr_navigate_eom_list_page: 'RNR employee of the month page navigated by',
}

export type RewardsEvent = keyof typeof labels

export const trackRewards = (action: RewardsEvent) =>
  track('rnr', action, `${labels[action]} ${whoAndWhen('-')}`)

export function showAllocateBadge() {
  navigate('allocateMedal')
  trackRewards('rnr_navigate_allocate_badge_page')
}
