/** How a face looked at one moment. */
export interface Face {
  place: Place
  /** Numbers that are alike for the same face, where the phone can work them out. */
  print?: Float32Array
  /** It looks into the camera; seen from the side, anybody may look like somebody else. */
  isStraight?: boolean
}

interface Place {
  x: number
  y: number
  width: number
}

/** One person's stay before the camera. */
export interface Visit {
  /** Goes with the mark, and with no other person's: a server may make one mark for each. */
  id: string
  /** The person was captured, and need not be once more. */
  isServed: boolean
  /** The face as it was seen until now. */
  prints: Float32Array[]
  /** One of them looks into the camera. */
  isKnown: boolean
  seenAt: number
}

/** So many looks without a face, and nobody is there any more. */
const looksWhenGone = 3

/** Prints of one face are nearer to each other than this, those of two people hardly ever. */
const farthest = 0.45

/** Who comes back is nearer: in a minute's queue somebody may well look like one of the others. */
const farthestBack = 0.35

/** In ms: who is missing for less has only looked down, or to a colleague. */
const shortAbsence = 10_000

/** Nor are those of one face that has turned much farther apart. */
const farthestTurned = 0.6

/** Nearer ones add nothing to what is known of a face. */
const nearest = 0.2

/** In ms: who is back so soon has looked down, let somebody else go first, or forgotten their bag. */
const memory = 60_000

const mostPrints = 12

/** In ms between two looks: a tablet this slow sees too little of a person to look twice. */
const slow = 1000

/** In ms: who is seen from the side for so long doesn't only turn away for a moment. */
const longTurn = 2000

/** Whoever stays moves much less from one look to the next. */
function isElsewhere(one: Place, other: Place) {
  const [small, large] = [one.width, other.width].toSorted((a, b) => a - b) as [number, number]
  const aside = one.x - other.x + (one.width - other.width) / 2
  const down = one.y - other.y + (one.width - other.width) / 2
  return large > 1.25 * small || Math.hypot(aside, down) > 0.25 * large
}

const distance = (one: Float32Array, other: Float32Array) =>
  Math.sqrt(one.reduce((sum, value, index) => sum + (value - other[index]!) ** 2, 0))

const isNear = ({ prints }: Visit, print: Float32Array, limit: number) =>
  prints.some(known => distance(known, print) < limit)

const newVisit = (): Visit => ({
  id: crypto.randomUUID(),
  isServed: false,
  prints: [],
  isKnown: false,
  seenAt: performance.now(),
})

/** Tells by the looks at the camera's picture when the next person's visit begins. */
export class Visits {
  #visit = newVisit()
  #former: Visit[] = []
  #missedLooks = 0
  #lookedAt = 0
  #place?: Place
  /** The look before showed another face. */
  #stranger?: { print: Float32Array; wasGone: boolean; hasJumped: boolean; since: number }

  /** Whose turn it is. Where nobody looks, who comes later is somebody else. */
  get current() {
    if (performance.now() - this.#visit.seenAt > memory) this.#visit = newVisit()
    return this.#visit
  }

  /** The next look will tell whether somebody else has come: it needn't wait. */
  get isInDoubt() {
    return !!this.#stranger
  }

  see(face?: Face) {
    const isSlow = performance.now() - this.#lookedAt > slow
    this.#lookedAt = performance.now()
    if (!face) {
      this.#stranger = undefined
      this.#missedLooks++
      return
    }
    const wasGone = this.#missedLooks >= looksWhenGone || !!this.#stranger?.wasGone
    this.#missedLooks = 0
    const visit = this.current
    const hasJumped = !!this.#place && isElsewhere(this.#place, face.place)
    this.#place = face.place
    if (this.#isOther(visit, face, { wasGone, hasJumped, isSlow })) this.#next(visit, face)
    if (!this.isInDoubt) this.#visit.seenAt = performance.now()
  }

  #isOther(
    visit: Visit,
    { print, isStraight = false }: Face,
    { wasGone, hasJumped, isSlow }: Record<'wasGone' | 'hasJumped' | 'isSlow', boolean>,
  ) {
    const before = this.#stranger
    this.#stranger = undefined
    if (!print || (wasGone && !visit.prints.length)) return wasGone || hasJumped
    const wasAway = performance.now() - visit.seenAt > shortAbsence
    // Whoever came from the side looks up now.
    const mayLookUp = isStraight && !visit.isKnown && !wasGone && !hasJumped && !before?.hasJumped
    const limit = mayLookUp ? farthestTurned : wasAway ? farthestBack : farthest
    if (!visit.prints.length || isNear(visit, print, limit)) {
      if (!isNear(visit, print, nearest)) visit.prints = [print, ...visit.prints].slice(0, mostPrints)
      visit.isKnown ||= isStraight
      return false
    }
    if (isSlow && (isStraight || hasJumped)) return true
    // One look alone may be mistaken.
    const isSame = before && distance(before.print, print) < farthest
    const stranger = isSame ? before : { print, wasGone, hasJumped, since: performance.now() }
    if (isSame && (isStraight || stranger.hasJumped || performance.now() - stranger.since > longTurn))
      return true
    this.#stranger = stranger
    return false
  }

  #next(visit: Visit, { print, isStraight = false }: Face) {
    this.#former = [...new Set([visit, ...this.#former])].filter(
      ({ seenAt }) => performance.now() - seenAt < memory,
    )
    this.#visit = (print && this.#former.find(former => isNear(former, print, farthestBack))) ?? {
      ...newVisit(),
      prints: print ? [print] : [],
      isKnown: isStraight,
    }
  }
}
