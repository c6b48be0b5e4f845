/*
 * Gives each kind of list its English heading, which callers translate.
 */
import type { ListKind } from '../okr.server'

export const listNames: Record<ListKind, string> = {
  myokr: 'My OKRs',
  teamokr: 'Team OKRs',
  orgokr: 'Organization OKRs',
}
