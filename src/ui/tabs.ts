import { html, nothing, type TemplateResult } from 'lit'
import { ref } from 'lit/directives/ref.js'
import { isSameChoice, withNames } from './choice'
import { faultText } from './field'

interface Tabs<Value> {
  /** What is chosen here, for screen readers. */
  label: string
  value: Value | undefined
  choices: readonly { value: Value; label: string; count?: number }[]
  onChange: (value: NoInfer<Value>) => void
}

/** In a form a choice may be missing: `...form.bind('mode')`. */
interface Chips<Value> extends Tabs<Value> {
  id?: string
  error?: string
}

const revealed = new WeakMap<Element, Element>()

/** As the `ref` of the one that is chosen in a strip: brings it into view, without moving the page. */
export function reveal(chip?: Element) {
  requestAnimationFrame(() => {
    const strip = chip?.parentElement
    if (!strip || revealed.get(strip) === chip) return
    revealed.set(strip, chip)
    const [own, around] = [chip.getBoundingClientRect(), strip.getBoundingClientRect()]
    if (own.left < around.left || own.right > around.right)
      strip.scrollLeft += own.left - around.left - (around.width - own.width) / 2
  })
}

/** On a list of tabs the arrow keys move the focus; Enter or Space chooses, since a tab may have to fetch. */
export function walk(event: KeyboardEvent) {
  const all = [...(event.currentTarget as HTMLElement).querySelectorAll('button')]
  const at = all.indexOf(event.target as HTMLButtonElement)
  const to = { ArrowLeft: at - 1, ArrowRight: (at + 1) % all.length, Home: 0, End: -1 }[event.key]
  if (to === undefined) return
  event.preventDefault()
  all.at(to)?.focus()
}

function strip<Value>({ id, label, value, error, onChange, ...options }: Chips<Value>, areTabs: boolean) {
  const choices = withNames(options.choices, value)
  const chosen = choices.findIndex(choice => isSameChoice(choice.value, value))
  return html`
    <div
      class="strip mb-2"
      id=${id ?? nothing}
      role=${areTabs ? 'tablist' : 'group'}
      aria-label=${label}
      aria-describedby=${error ? `${id}_error` : nothing}
      @keydown=${walk}
    >
      ${choices.map((choice, index) => {
        const isChosen = index === chosen
        return html`<button
          class="chip ${isChosen ? 'active' : ''}"
          type="button"
          role=${areTabs ? 'tab' : nothing}
          aria-selected=${areTabs ? isChosen : nothing}
          aria-pressed=${areTabs ? nothing : isChosen}
          tabindex=${areTabs && index !== Math.max(chosen, 0) ? -1 : nothing}
          ${ref(isChosen ? reveal : undefined)}
          @click=${() => onChange(choice.value)}
        >
          ${choice.count === undefined ? choice.label : `${choice.label} ${choice.count}`}
        </button>`
      })}
    </div>
    ${faultText(error, id)}`
}

/** Chooses which part of a screen shows below. */
export const tabs = <const Value>({ label, value, choices, onChange }: Tabs<Value>): TemplateResult =>
  strip({ label, value, choices, onChange }, true)

/** Chooses what a list is narrowed to. */
export const chips = <const Value>(options: Chips<Value>): TemplateResult => strip(options, false)
