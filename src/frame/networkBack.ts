import { Happening } from './happening'

/** There is a network again, or the user thinks so: what did not load for want of one tries again. */
export const networkBack = new Happening()

addEventListener('online', () => networkBack.tell())
