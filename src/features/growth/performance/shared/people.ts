import { getEmployeeCode } from '#base/identity'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { type Id, isSameId, map, type Reader, text } from '#server/read'
import { faceOf } from '#ui/person'

declare global {
  interface SessionVars {
    /** The employee codes of those whom the performance server knows by numbers of its own. */
    pmsCodes: Map<string, string>
  }
}

/** For a reply's row that tells both somebody's number and their code. */
export const withCode = <T, Wanted>(
  row: Reader<T, Wanted>,
  who: (read: T) => [number: Id, code: string],
): Reader<T, Wanted> =>
  map(row, read => {
    const [number, code] = who(read)
    sessionVars.pmsCodes ??= new Map()
    if (text(number) && code) sessionVars.pmsCodes.set(text(number), code)
    return read
  })

/** Who evaluates goes by their level where the server doesn't name them. */
export const evaluatorName = (name: string, level: number) => name || `${t('Level')} ${level}`

/** What `faceOf` is, where a reply names somebody by the number alone. */
export function faceOfNumber(number: Id, photo?: string) {
  const isOwn = isSameId(number, sessionVars.pmsAuthenticationDetails?.EmployeeId)
  return faceOf(isOwn ? getEmployeeCode() : (sessionVars.pmsCodes?.get(text(number)) ?? ''), photo)
}
