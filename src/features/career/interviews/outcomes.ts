/*
 * Holds the wording and the badge tone of the interview outcomes, and turns an optional outcome
 * into its badge.
 */
import { nothing } from '#frame/view'
import { badge, type Tone } from '#ui/badge'
import type { InterviewOutcome } from './interviews.server'

/**
 * The Record type makes the compiler demand an entry for each outcome, so the lookup below needs
 * no fallback.
 */
export const outcomes: Record<
  InterviewOutcome,
  { name: string; tone: Tone; action: string; question: string }
> = {
  Selected: { name: 'Selected', tone: 'success', action: 'Select', question: 'Select this candidate?' },
  Rejected: { name: 'Rejected', tone: 'danger', action: 'Reject', question: 'Reject this candidate?' },
  DNTU: {
    name: 'Did not turn up',
    tone: 'secondary',
    action: 'Did not turn up',
    question: 'Mark this candidate as not turned up?',
  },
}

export const outcomeBadge = (outcome?: InterviewOutcome) =>
  outcome ? badge(outcomes[outcome].tone, outcomes[outcome].name) : nothing
