declare global {
  /** What pages and popups hand each other. Emptied at log-out; a feature declares its own fields beside its code. */
  interface SessionVars {
    currentPage: string
    lastVisitedPage: string
  }
  /** What lasts for the run of the app, across logins. */
  interface Session {
    device: { iOS: boolean; android: boolean }
  }
}

export const sessionVars: Partial<SessionVars> = {}

const agent = navigator.userAgent

export const session: Partial<Session> & Pick<Session, 'device'> = {
  device: { iOS: /iPhone|iPod|iPad/i.test(agent), android: /android/i.test(agent) },
}

export function emptySessionVars() {
  for (const name of Object.keys(sessionVars)) delete sessionVars[name as keyof SessionVars]
}
