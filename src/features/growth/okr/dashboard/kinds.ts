import type { ListKind } from '../okr.server'

export const kindNames: Record<ListKind, string> = {
  myokr: 'My OKRs',
  teamokr: 'Team OKRs',
  orgokr: 'Organization OKRs',
}
