import { getCompanyCode } from '#session/identity'
import { user } from '#session/user'

/** Who asks, as the core web service wants it in a body. */
export const signedIn = () => ({ Token: user?.authToken ?? '', TokenValue: getCompanyCode() })

/** For a read that shows its own failure, and whose code 0 means "none". */
export const orNone = { quiet: true, zeroIsNone: true } as const

/** What a claim is for. */
export interface TypeAndSubType {
  ClaimTypeID: string
  ClaimSubTypeID: string
}
