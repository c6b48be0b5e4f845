import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { sessionVars } from '#base/vars'

const prefix = 'unsent '

const lifetime = 24 * 3_600_000

interface Mark {
  at: number
  owner: string
}

/** Who signed in for somebody else leaves them nothing, and touches nothing of theirs. */
export const ownerOfNow = () =>
  sessionVars.isProxyLogin ? 'nobody' : `${getCompanyCode()} ${getEmployeeCode()}`.toLowerCase()

export const isOwn = ({ owner }: Mark) => owner === ownerOfNow()

/** Nobody comes back for it any more. */
export const isPast = ({ at }: Pick<Mark, 'at'>) => Date.now() - at >= lifetime

function readMark(login: string): Mark {
  const [at, ...owner] = localStorage.getItem(prefix + login)!.split(' ')
  return { at: Number(at), owner: owner.join(' ') }
}

/** The logins at which somebody has left something. Known at once, while the rest is written in a while. */
export const loginsLeft = (isWanted: (mark: Mark) => boolean = () => true) =>
  Object.keys(localStorage)
    .filter(key => key.startsWith(prefix))
    .map(key => key.slice(prefix.length))
    .filter(login => isWanted(readMark(login)))

export function mark(login: string, isLeft: boolean) {
  if (isLeft) return localStorage.setItem(prefix + login, `${Date.now()} ${ownerOfNow()}`)
  localStorage.removeItem(prefix + login)
}
