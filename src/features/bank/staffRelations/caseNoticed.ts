import { sessionVars } from '#base/vars'
import type { Address } from '#frame/pages'

declare global {
  interface SessionVars {
    /** On which sub-tab a kind of case opens next, for those who have it. */
    sundriesStartTab?: string
  }
}

const kinds: Record<string, string> = {
  explanation: 'callExplanation',
  appeal: 'appealReview',
  review: 'appealReview',
  reference: 'refRepresent',
  representation: 'refRepresent',
  jubilee: 'silverJubilee',
}

/**
 * The kind of case of which a notice tells: its title names it first, and a remark may name another. Whoever has raised
 * a call hears how it goes on.
 */
export function caseNoticed(words: string): Address | undefined {
  const [word = ''] = words.toLowerCase().match(Object.keys(kinds).join('|')) ?? []
  const code = kinds[word]
  if (code === 'callExplanation') sessionVars.sundriesStartTab = 'viewInitiator'
  return code ? `sundriesCommonPageRoute/${code}` : undefined
}
