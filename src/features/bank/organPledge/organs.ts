import type { Organ } from './organs.server'

const isWholeBody = ({ organCode }: Organ) => organCode === 'fullbody'

export const isWholeBodyPledged = (organs: Organ[]) =>
  organs.some(organ => organ.hasDonated && isWholeBody(organ))

/** The new ticks after a tap. The whole body and single organs never stand together. */
export function toggleOrgan(added: Organ[], tapped: Organ) {
  if (added.includes(tapped)) return added.filter(organ => organ !== tapped)
  return isWholeBody(tapped) ? [tapped] : [...added.filter(organ => !isWholeBody(organ)), tapped]
}

/** A pledged organ stays ticked, unless the whole body is to take its place. */
export const isTicked = (organ: Organ, added: Organ[]) =>
  added.includes(organ) || (organ.hasDonated && !added.some(isWholeBody))
