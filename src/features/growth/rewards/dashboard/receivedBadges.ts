import { html, t } from '#frame/view'
import { type Fetched, failedLine } from '#ui/states'
import { badgePicture } from '../badgePicture'
import { loadingTiles } from '../loadingTiles'
import type { Summary } from './dashboard.server'

/** Of the tiles; without any the list below keeps its place, too. */
const height = '6.25rem'

export const loadingBadges = () => loadingTiles(height)

/** Each badge once, as it first came, with how often it was received. */
export function groupBadgeList(received: Summary['badgesReceived']) {
  const firsts = received.filter(one => received.find(({ badgeName }) => badgeName === one.badgeName) === one)
  return firsts.map(first => ({
    ...first,
    count: received.filter(({ badgeName }) => badgeName === first.badgeName).length,
  }))
}

/** The received badges; a tap narrows the list to one, and a second tap to none. */
export function receivedBadges(
  summary: Fetched<Summary | undefined>,
  selected: string | undefined,
  onSelect: (badgeId?: string) => void,
) {
  if (summary.error)
    return html`<div class="mb-2">${failedLine(summary, t('Your badges did not load'))}</div>`
  if (!summary.value && summary.isLoading) return loadingBadges()
  const groups = groupBadgeList(summary.value?.badgesReceived ?? [])
  if (!groups.length)
    return html`<p class="box small mb-3" style="min-height:${height}">${t('No badges yet')}</p>`
  return html`<div class="strip rnr-tiles mb-3" style="min-height:${height}" role="group" aria-label=${t('Received badges')}>
    ${groups.map(
      ({ badgeID, badgeName, badgeImage, count }) => html`<button
        class="tile"
        type="button"
        aria-pressed=${badgeID === selected}
        @click=${() => onSelect(badgeID === selected ? undefined : badgeID)}
      >
        ${badgePicture(badgeImage)}<span>${badgeName} <b class="text-nowrap">× ${count}</b></span>
      </button>`,
    )}
  </div>`
}
