import { textValidation } from '#base/checks'
import { allowing } from './typing'

/** What the suite's servers take as a remark. */
export const remarkText = allowing({ test: char => !textValidation(char) })
