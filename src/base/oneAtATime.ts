/** The action, which does nothing new while it still runs: a second tap sends nothing twice. */
export function oneAtATime(action: () => Promise<unknown>) {
  let running: Promise<unknown> | undefined
  return () => {
    running ??= action().finally(() => {
      running = undefined
    })
    return running
  }
}
