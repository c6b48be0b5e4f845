const waiting = new Set<() => void>()

/** For what failed for want of a network: `retry` runs once when there is one again, or the user thinks so. */
export const whenNetworkIsBack = (retry: () => void) => waiting.add(retry)

export function retryAll() {
  const retries = [...waiting]
  waiting.clear()
  for (const retry of retries) retry()
}

addEventListener('online', retryAll)
