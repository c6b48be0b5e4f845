import { sessionVars } from '#base/vars'
import type { Address } from '#frame/pages'

declare global {
  interface SessionVars {
    /** On which sub-tab a kind of case opens next, for those who have it. */
    sundriesStartTab?: string
  }
}

const kinds = {
  callExplanation: /explanation/i,
  appealReview: /appeal|review/i,
  refRepresent: /reference|representation/i,
  silverJubilee: /jubilee/i,
}

/** The kind of case of which a notice tells. Whoever has raised a call hears how it goes on. */
export function caseNoticed(words: string): Address | undefined {
  const [code] = Object.entries(kinds).find(([, kind]) => kind.test(words)) ?? []
  if (code === 'callExplanation') sessionVars.sundriesStartTab = 'viewInitiator'
  return code ? `sundriesCommonPageRoute/${code}` : undefined
}
