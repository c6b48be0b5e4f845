/*
 * Turns the screen codes of the server's menu into the cards that the panel page can draw, by
 * looking them up in a fixed table.
 */
import { icon } from '#ui/icon'
import type { MenuConfiguration } from './panel.server'

/**
 * `as const` keeps each screenCode a literal, so PanelCard can type the page's selected screen.
 */
const interviewPanelDashBoardOptions = [
  {
    screenCode: 'InterviewScheduled',
    icon: icon('calendar-event'),
    screenDescription: 'Interviews',
    title: 'Scheduled interviews',
  },
  { screenCode: 'MemberList', icon: icon('people'), screenDescription: 'Members', title: 'Panel members' },
] as const

export type PanelCard = (typeof interviewPanelDashBoardOptions)[number]

/** The allowed screens that the app knows, in the server's order. */
export const cardsOf = (menu: MenuConfiguration['menu']): PanelCard[] =>
  [...new Set(menu.map(({ screenCode }) => screenCode))].flatMap(
    code => interviewPanelDashBoardOptions.find(({ screenCode }) => screenCode === code) ?? [],
  )
