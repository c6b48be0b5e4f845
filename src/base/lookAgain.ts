import { Happening } from './happening'
import { Shared } from './shared'

/** The phone says that the user is back in the app. */
export const resumed = new Happening()

/**
 * What is on show may be old: a new day has begun, the user is back, or what they sent had no clear answer. Whoever has
 * fetched something asks for it anew, and draws it where it stands. `isWanted` asks also for what has only just come.
 */
export const lookAgain = new Happening<[isWanted: boolean]>()

/** Every view is drawn anew with each hour: "Good Morning", "Today" and "Yesterday" follow by themselves. */
export const present = new Shared({ hour: '' })
