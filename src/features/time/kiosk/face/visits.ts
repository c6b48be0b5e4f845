/** How a face looked at one moment. */
export interface Face {
  /** Numbers that are alike for the same face. */
  print: Float32Array
  /** It looks into the camera; seen from the side, anybody may look like somebody else. */
  isStraight: boolean
}

/** One person's stay before the camera. */
export interface Visit {
  /** Goes with the mark: for each the server marks a person once. */
  id: string
  idSince: number
  /** The person was captured, and need not be once more. */
  isServed: boolean
  /** The face as it was seen until now. */
  prints: Float32Array[]
  seenAt: number
}

/** So many looks without a face, and nobody is there any more. */
const looksWhenGone = 3

/** Prints of one face are nearer to each other than this, those of two people hardly ever. */
const farthest = 0.45

/** Nearer ones add nothing to what is known of a face. */
const nearest = 0.2

/** Whoever waits behind may be seen before their turn, and whoever talks to them may turn away: nobody is new so soon. */
const memory = 60_000

const mostPrints = 12

/** In ms between two looks: a tablet this slow sees too little of a person to look twice. */
const slow = 1000

const distance = (one: Float32Array, other: Float32Array) =>
  Math.sqrt(one.reduce((sum, value, index) => sum + (value - other[index]!) ** 2, 0))

const isNear = ({ prints }: Visit, print: Float32Array, limit: number) =>
  prints.some(known => distance(known, print) < limit)

export const newId = () => ({ id: crypto.randomUUID(), idSince: performance.now() })

const newVisit = (): Visit => ({
  ...newId(),
  isServed: false,
  prints: [],
  seenAt: performance.now(),
})

/** Tells by the looks at the camera's picture when the next person's visit begins. */
export class Visits {
  #visit = newVisit()
  #former: Visit[] = []
  #missedLooks = 0
  /** The look before showed another face. */
  #stranger?: Float32Array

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
    if (!face) {
      this.#stranger = undefined
      this.#missedLooks++
      return
    }
    if (this.#missedLooks >= looksWhenGone) {
      this.#former = []
      this.#visit = newVisit()
    }
    this.#missedLooks = 0
    const visit = this.current
    const isSlow = performance.now() - visit.seenAt > slow
    visit.seenAt = performance.now()
    if (face.isStraight) this.#compare(visit, face.print, isSlow)
  }

  #compare(visit: Visit, print: Float32Array, isSlow: boolean) {
    const stranger = this.#stranger
    this.#stranger = undefined
    if (!visit.prints.length || isNear(visit, print, farthest)) {
      if (!isNear(visit, print, nearest)) visit.prints = [print, ...visit.prints].slice(0, mostPrints)
    }
    // One look alone may be mistaken.
    else if (!isSlow && (!stranger || distance(stranger, print) >= farthest)) this.#stranger = print
    else {
      this.#former = [visit, ...this.#former].filter(({ seenAt }) => performance.now() - seenAt < memory)
      const { id, idSince } = visit
      // Should it be the same person after all, whom a hand or a cup has hidden, they are not marked twice.
      const isRecent = performance.now() - idSince < memory
      this.#visit = this.#former.find(former => isNear(former, print, farthest)) ?? {
        ...newVisit(),
        ...(isRecent && { id, idSince }),
        prints: [print],
      }
      this.#visit.seenAt = performance.now()
    }
  }
}
