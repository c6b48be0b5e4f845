import { isRefusal } from '#server/errors'
import { reasonIn } from '#server/reason'

/** For what a claim can't do without: a server that says why it gives nothing has refused it, and is asked again. */
export const needed = { quiet: true, zeroIsNone: false } as const

/** Goes behind it: without a reason there is nothing. */
export const orNothing =
  <T>(nothing: T) =>
  (error: unknown): T => {
    if (isRefusal(error) && !reasonIn(error.told)) return nothing
    throw error
  }
