import { startClockAt, testTime } from './clock'

// Once for all the files that share a page or a process, so that time never runs backwards.
startClockAt(testTime)
