export const appealStatuses = {
  draft: 'Drafted Request',
  withLho: 'PENDING WITH LHO',
  returned: 'RETURN TO LHO',
  withDaHub: 'SUBMITTED TO DA HUB',
  withCc: 'SUBMITTED TO CC',
  decided: 'DECIDED AT CORPORATE CENTRE',
  rejected: 'REJECTED BY ADMIN',
}

/** The local head office, the disciplinary authority's hub and the corporate centre. */
export type Office = 'lho' | 'da' | 'cc'

export const officeNames = { lho: 'LHO', da: 'DA Hub', cc: 'CC' }

/** Where the user has opened a request. */
export interface AppealPlace {
  tab: 'appealReview' | 'viewAppealReview' | 'closedAppealReview' | 'adminAppealReview'
  office?: string
}

interface Standing {
  status: string
  /** The request lies with the user's own circle. */
  isDiverting?: boolean
}

function officeInTurn({ status, isDiverting }: Standing): Office | undefined {
  if (status === appealStatuses.withDaHub) return 'da'
  if (status === appealStatuses.withCc) return 'cc'
  return isDiverting && [appealStatuses.withLho, appealStatuses.returned].includes(status) ? 'lho' : undefined
}

/** What the user may do with a request, and which of its parts show. A new request has no standing. */
export function appealParts({ tab, office }: AppealPlace, request?: Standing) {
  const { status = appealStatuses.draft } = request ?? {}
  const isOwn = tab === 'appealReview'
  const isDraft = status === appealStatuses.draft
  const mayEdit = isOwn && (isDraft || status === appealStatuses.rejected)
  const inTurn = request && tab === 'viewAppealReview' ? officeInTurn(request) : undefined
  const actingOffice = inTurn === office ? inTurn : undefined
  const isClosed = [appealStatuses.decided, appealStatuses.rejected].includes(status)
  return {
    mayEdit,
    actingOffice,
    maySubmit: mayEdit || isDraft || !!actingOffice,
    mayReject: tab === 'adminAppealReview' && !isDraft && !isClosed,
    hasReport: isOwn && !isDraft,
    showsOffices: tab === 'viewAppealReview' || tab === 'closedAppealReview',
  }
}

/** Where an office may send a request. An LHO that diverts it leaves it with another LHO. */
export const nextStatuses = (office: Office, isDiverted: boolean) =>
  ({
    lho: [isDiverted ? appealStatuses.withLho : appealStatuses.withDaHub],
    da: [appealStatuses.withCc, appealStatuses.returned],
    cc: [appealStatuses.decided, appealStatuses.returned],
  })[office]

const appealDecision = {
  authority: { name: 'appellateAuthority', label: 'Appellate authority' },
  rule: { name: 'appealPenaltyRule', label: 'Penalty rule after the appeal' },
  dates: [{ name: 'appellantDate', label: 'Date of the appellate order' }],
} as const

const reviewDecision = {
  authority: { name: 'reviewAuthority', label: 'Review authority' },
  rule: { name: 'reviewPenaltyRule', label: 'Penalty rule after the review' },
  dates: [
    { name: 'receiptReviewDate', label: 'Date of receipt of the review' },
    { name: 'reviewAppellantDate', label: 'Date of the review order' },
    { name: 'receiptAppellantDate', label: 'Date of receipt by the appellant' },
  ],
} as const

/** The fields of the corporate centre's decision. Whatever is no review is an appeal. */
export const decisionFields = (kind: string) => (kind === 'Review' ? reviewDecision : appealDecision)
