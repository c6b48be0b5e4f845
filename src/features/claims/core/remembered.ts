import type { ClaimInHand } from './claimInHand'

const answers = new WeakMap<ClaimInHand, Map<string, Promise<unknown>>>()

/** Asks the same question only once while a claim is in hand. A failure is not kept. */
export function askOnce<T>(claim: ClaimInHand, question: unknown[], ask: () => Promise<T>): Promise<T> {
  if (!answers.has(claim)) answers.set(claim, new Map())
  const known = answers.get(claim)!
  const key = JSON.stringify(question)
  if (!known.has(key)) {
    const answer = ask()
    known.set(key, answer)
    answer.catch(() => known.delete(key))
  }
  return known.get(key) as Promise<T>
}
