import { noChange } from 'lit'
import { Directive, directive, type ElementPart } from 'lit/directive.js'

type Work = () => unknown

let left: Work[] | undefined

/** Draws rows that are far from sight: their pictures, each of which takes longer than its row, are left for `later`. */
export function withoutPictures(later: Work[], draw: Work) {
  left = later
  try {
    draw()
  } finally {
    left = undefined
  }
}

class Picture extends Directive {
  #address?: string

  render(_address: string) {
    return noChange
  }

  override update({ element }: ElementPart, [address]: [string]) {
    if (address === this.#address) return noChange
    this.#address = address
    const show = () => element.setAttribute('src', address)
    if (left) left.push(show)
    else show()
    return noChange
  }
}

/** The address of an `img` that may stand in a long list: far from sight it has none yet. */
export const picture = directive(Picture)
