/*
 * Matches the company's header entries with a fixed table of tiles by their codes, and hands out
 * those the user may open. The table sets the order and the action of a tile; the entry adds the
 * company's icon and name.
 */
import type { TemplateResult } from 'lit'
import { nominateEoM } from '#features/growth/starOfBranch/nominateEoM'
import { type Address, navigate } from '#frame/pages'
import { icon } from '#ui/icon'
import type { RewardsConfiguration } from './configuration'
import { type RewardsEvent, showAllocateBadge, trackRewards } from './events'

interface Tile {
  label: string
  icon: TemplateResult
  /** The page on which it is the current one. */
  page: string
  open: () => unknown
}

/**
 * Returns a handler, so nothing opens until it is called.
 */
const goTo = (route: Address, event?: RewardsEvent) => () => {
  navigate(route)
  if (event) trackRewards(event)
}

export const showEomList = goTo('rnrEomList', 'rnr_navigate_eom_list_page')

/**
 * The keys must equal the server's tilesCode. The page may differ from the route that opens it: My
 * rewards goes to rnrDashboardView and is current on rnrDashboardLayout.
 */
const tiles: Record<string, Tile> = {
  show_rewards_h: {
    label: 'My rewards',
    icon: icon('gift'),
    page: 'rnrDashboardLayout',
    open: goTo('rnrDashboardView'),
  },
  show_live_feeds_h: {
    label: 'Live feed',
    icon: icon('stars'),
    page: 'rnrLiveFeed',
    open: goTo('rnrLiveFeed', 'rnr_view_all_click'),
  },
  show_allocate_badge_h: {
    label: 'Give a badge',
    icon: icon('award'),
    page: 'allocateMedal',
    open: showAllocateBadge,
  },
  show_leader_board_h: {
    label: 'Leaderboard',
    icon: icon('bar-chart'),
    page: 'rnrLeaderBoard',
    open: goTo('rnrLeaderBoard'),
  },
  show_star_of_the_month_h: {
    label: 'Star of the branch',
    icon: icon('star'),
    page: 'rnrEoMLayout',
    open: showEomList,
  },
  show_nominate_som_h: {
    label: 'Nominate',
    icon: icon('person-plus'),
    page: 'rnrNominateEoM',
    open: nominateEoM,
  },
}

type Offer = Pick<RewardsConfiguration, 'dsHeader' | 'isPanelMember' | 'dsBranchConfig'>

/** The tiles that the company offers to the user, each with the company's own icon and name. */
export const offeredTiles = ({ dsHeader, isPanelMember, dsBranchConfig }: Offer) =>
  Object.entries(tiles).flatMap(([code, tile]) => {
    // An inactive entry counts as none, and of several active ones the first is taken.
    const entry = dsHeader.find(({ tilesCode, isActive }) => tilesCode === code && isActive)
    const isAllowed = code !== 'show_nominate_som_h' || (isPanelMember && dsBranchConfig.length > 0)
    // The empty array drops the tile from the result. The entry is spread last, so its fields win
    // where names meet.
    return entry && isAllowed ? { ...tile, ...entry } : []
  })
