import { html, svg, type TemplateResult } from 'lit'

const [inner, outer] = [52, 104]

/** A piece of the ring with round corners, from one share of the whole to another. */
function piece(from: number, to: number, colour: string) {
  const [middle, half] = [(to + from) * Math.PI, (to - from) * Math.PI]
  // Its line rounds the corners. A thin piece has none.
  const corner = Math.min(5, Math.max(0, inner * half - 2))
  const gap = 1
  const arc = (radius: number, turn: 1 | -1) => {
    const side = Math.max(0, half - Math.asin((corner + gap) / radius))
    const point = (angle: number) => `${radius * Math.sin(angle)} ${-radius * Math.cos(angle)}`
    const size = `${radius} ${radius} 0 ${side > Math.PI / 2 ? 1 : 0} ${turn === 1 ? 1 : 0}`
    return `${point(middle - turn * side)}A${size} ${point(middle + turn * side)}`
  }
  return svg`<path
    d="M${arc(outer - corner, 1)}L${arc(inner + corner, -1)}Z"
    fill="currentColor"
    stroke="currentColor"
    stroke-width=${2 * corner}
    stroke-linejoin="round"
    style="color: ${colour}"
  />`
}

const whole = (colour: string) => svg`<circle
  r=${(inner + outer) / 2}
  fill="none"
  stroke="currentColor"
  stroke-width=${outer - inner}
  style="color: ${colour}"
/>`

/** Shares of a whole as a picture alone. Colours are given as CSS writes them. */
export function ring(slices: readonly { value: number; colour: string }[]): TemplateResult {
  const shown = slices.filter(({ value }) => value > 0)
  const total = shown.reduce((sum, { value }) => sum + value, 0)
  let end = 0
  return html`<svg class="ring" viewBox="${-outer} ${-outer} ${2 * outer} ${2 * outer}" aria-hidden="true">
    ${
      shown.length === 1
        ? whole(shown[0]!.colour)
        : shown.map(({ value, colour }) => {
            const start = end
            end += value / total
            return piece(start, end, colour)
          })
    }
  </svg>`
}
