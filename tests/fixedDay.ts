import { moveClock, testTime } from './clock'

// Once for all the files that share a page or a process, so that time never runs backwards.
export const lead = testTime - Date.now()
moveClock(lead)
