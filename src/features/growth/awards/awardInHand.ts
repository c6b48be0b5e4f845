import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { HandedPage } from '#ui/handedPage'
import type { Award, AwardNominee } from './awards.server'

/** The part that the user plays on the award pages. */
export type AwardView = 'nominate' | 'approve' | 'hr'

interface AwardInHand {
  awardData: Award
  view: AwardView
  /** Which of the approver's lists led here. */
  statusId: number
  nomineeDetails?: AwardNominee
}

declare global {
  interface SessionVars {
    rnrNomination: AwardInHand
    /** The part of the award dashboard on show. */
    rnrCurrentView: AwardView
    rnrAwardSearchText: string
    /** The team that was formed to be nominated next. */
    rnrNewTeam?: { teamName: string; comment: string }
  }
}

/** The approver's lists: what waits for the user, what has the user's vote and is still open, what has ended. */
export const statusIds = { pending: 1, progress: 2, final: 3 }

const starts = {
  nominate: { rnrCurrentView: 'nominate', rnrCurrentSelectedTab: 'current' },
  approval: { rnrCurrentView: 'approve', rnrCurrentSelectedTab: 'pending' },
  hr: { rnrCurrentView: 'hr', rnrCurrentSelectedTab: 'hr' },
}

export function openAwardDashboard(source: keyof typeof starts) {
  Object.assign(sessionVars, starts[source], { rnrAwardSearchText: '' })
  navigate('rnrAwardDashboard')
}

/** A page that works on the award chosen on the dashboard. */
export abstract class AwardPage extends HandedPage<AwardInHand> {
  protected readonly given = sessionVars.rnrNomination
  protected readonly list = 'rnrAwardDashboard'

  protected get award() {
    return this.handed.awardData
  }

  protected openNomination = (nomineeDetails: AwardNominee) => {
    sessionVars.rnrNomination = { ...this.handed, nomineeDetails }
    navigate(this.award.isMyTeam ? 'rnrTeamDetailsLayout' : 'rnrNomineeDetailsLayout')
  }
}

/** A page that works on one nomination of that award. */
export abstract class NominationPage extends HandedPage<AwardInHand & { nomineeDetails: AwardNominee }> {
  protected readonly given = withNominee(sessionVars.rnrNomination)
  protected readonly list = 'rnrAwardDashboard'

  /** A juror may sit on several levels: the nomination says on which one the user meets it. */
  protected get levelNo() {
    return this.handed.nomineeDetails.levelNo || this.handed.awardData.levelNo
  }

  protected get jury() {
    const { nomineeDetails, awardData } = this.handed
    const { nomineeId, pendingLevelNo } = nomineeDetails
    return { nomineeId, pendingLevelNo, levelNo: awardData.isPanelWise ? this.levelNo : 0 }
  }
}

const withNominee = (inHand?: AwardInHand) =>
  inHand?.nomineeDetails && { ...inHand, nomineeDetails: inHand.nomineeDetails }
