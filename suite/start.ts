import { type Answers, Features } from './features'
import { Suite } from './suite'

export { admitToChat } from './company/chat'

const files = import.meta.glob<Answers>(['./**/*.ts', '!./**/*.test.ts', '!./start.ts'], { eager: true })
export const features = new Features(files)

/** The three demo companies, as they are before anybody has done anything. */
export const createSuite = () => new Suite(features)
