import { appealReview } from './appeals/appealLists'
import { callExplanation } from './calls/callLists'
import { silverJubilee } from './jubilee/awardLists'
import { refRepresent } from './references/referenceLists'
import type { CaseItem } from './subItem'

/** The kinds of case by their codes, in the dashboard's order. */
export const items = new Map<string, CaseItem>(
  Object.entries({ callExplanation, appealReview, refRepresent, silverJubilee }),
)
