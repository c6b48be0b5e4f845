/*
 * Tells the rewards dashboard which tiles, labels and menus a company has. The differences hang on
 * the company code: `AMBRA` has the star of the month and the gems, `NEXT` has its own words and
 * icons, and others get the defaults. `setUp` also sets the flag that decides whether there is a
 * reward wallet.
 */
import { branchesOf } from '#suite/growth/starOfBranch'
import { type InPart, inPart } from '#suite/sent'
import type { Answers } from '#suite/suite'
import { pictureOf } from './pictures'

/**
 * Holds only the labels that differ; a company without an entry is sent null.
 */
const words: Record<string, InPart> = {
  NEXT: inPart({ GiveABadge: 'Give a Vesk' }),
  AMBRA: inPart({ Given: 'Gifted', Received: 'Earned', Available: 'In hand' }),
}

/**
 * Name and icon are sent as null when not given, so each tile has the same four fields.
 */
const tile = (tilesCode: string, isActive = true, tileName?: string, icon?: string) => ({
  tilesCode,
  isActive,
  tileName: tileName ?? null,
  tileIcon: icon ? pictureOf(icon) : null,
})

export const setUp: Answers['setUp'] = company => {
  // The dashboard's wallet requests read this flag, so the balance and the wallet page follow it.
  company.configuration.advantageClubEnabled = company.code === 'DEMO'
}

export const microService: Answers['microService'] = {
  GetDashboardConfiguration({ company, person }) {
    const isBank = company.code === 'AMBRA'
    const isRovanFlow = company.code === 'NEXT'
    const today = new Date(company.now())
    const cycle = {
      calenderMonth: today.toLocaleDateString('en-GB', { month: 'long' }),
      calenderYear: today.getFullYear(),
    }
    // One branch is enough to make the person a panel member. Each branch is sent with the current
    // month and year added, the same pair that fills the calendar.
    const branches = branchesOf(company, person)
    return {
      dsHeader: [
        tile('show_rewards_h'),
        tile('show_live_feeds_h'),
        isRovanFlow
          ? tile('show_allocate_badge_h', true, 'Give a Vesk', 'star')
          : tile('show_allocate_badge_h', !isBank),
        isRovanFlow ? tile('show_leader_board_h', true, 'Top Vesks', 'lost') : tile('show_leader_board_h'),
        tile('show_star_of_the_month_h', isBank),
        tile('show_nominate_som_h', isBank),
      ],
      isPanelMember: branches.length > 0,
      dsBranchConfig: branches.map(branch => ({ ...branch, ...cycle })),
      isRovanFlow,
      menuOptionFlag: { gemsFlow: isBank },
      badgeCalender: [cycle],
      rnrCustomBadgeDictionary: words[company.code] ?? null,
    }
  },
}
