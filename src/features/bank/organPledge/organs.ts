import { type Organ, wholeBody } from './organs.server'

/** What has waited on the phone is a copy. */
const isAmong = (organs: Organ[], { organId }: Organ) => organs.some(organ => organ.organId === organId)

const isWholeBody = ({ organCode }: Organ) => organCode === wholeBody

export const isWholeBodyPledged = (organs: Organ[]) =>
  organs.some(organ => organ.hasDonated && isWholeBody(organ))

/** The new ticks after a tap. The whole body and single organs never stand together. */
export function toggleOrgan(added: Organ[], tapped: Organ) {
  if (isAmong(added, tapped)) return added.filter(({ organId }) => organId !== tapped.organId)
  return isWholeBody(tapped) ? [tapped] : [...added.filter(organ => !isWholeBody(organ)), tapped]
}

/** A pledged organ stays ticked, unless the whole body is to take its place. */
export const isTicked = (organ: Organ, added: Organ[]) =>
  isAmong(added, organ) || (organ.hasDonated && !added.some(isWholeBody))
