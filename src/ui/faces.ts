import { AsyncDirective, directive } from 'lit/async-directive.js'
import type { ChildPart } from 'lit/directive.js'
import { sessionVars } from '#base/vars'
import { findColleague } from './directory.server'

declare global {
  interface SessionVars {
    /** The photos of colleagues, by their employee codes in small letters; '' for who has none. */
    faces: Map<string, string>
  }
}

export const isPhoto = (photo?: string | null): photo is string => !!photo && !/(^|\/)NA\.jpg$/i.test(photo)

export function knownFaces() {
  sessionVars.faces ??= new Map()
  return sessionVars.faces
}

type Draw = (photo?: string) => unknown

const faceIn = new WeakMap<Element, LateFace>()
const unseen = new Set<LateFace>()
let isAsking = false

/** One after another: what the page itself asks for matters more. */
async function findUnseen() {
  if (isAsking) return
  isAsking = true
  try {
    for (const face of unseen) {
      unseen.delete(face)
      await face.find()
    }
  } catch {
    // The initials stay until somebody else comes into sight.
    unseen.clear()
  } finally {
    isAsking = false
  }
}

const inSight = new IntersectionObserver(changes => {
  for (const { target, isIntersecting } of changes) {
    const face = faceIn.get(target)!
    if (isIntersecting) unseen.add(face)
    else unseen.delete(face)
  }
  findUnseen()
})

class LateFace extends AsyncDirective {
  #place?: Element
  #code?: string
  #draw?: Draw

  render(_code: string, _draw: Draw): unknown {
    return undefined
  }

  override update(part: ChildPart, [code, draw]: [string, Draw]) {
    const photo = knownFaces().get(code)
    this.#draw = draw
    if (code !== this.#code) {
      this.#code = code
      this.#place = part.parentNode as Element
      faceIn.set(this.#place, this)
      inSight.unobserve(this.#place)
      if (photo === undefined) inSight.observe(this.#place)
    }
    return draw(photo)
  }

  async find() {
    const code = this.#code!
    const faces = knownFaces()
    if (!faces.has(code)) {
      const photo = (await findColleague(code))?.photo
      faces.set(code, isPhoto(photo) ? photo : '')
    }
    if (this.isConnected && code === this.#code) this.setValue(this.#draw!(faces.get(code)))
  }

  override disconnected() {
    unseen.delete(this)
    inSight.unobserve(this.#place!)
  }

  override reconnected() {
    inSight.observe(this.#place!)
  }
}

/** The photo of a colleague whom a reply only names. The directory is asked for it once somebody would see it. */
export const lateFace = directive(LateFace)
