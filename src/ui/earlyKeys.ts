import { noChange } from 'lit'
import { Directive, directive, type ElementPart } from 'lit/directive.js'

/** What was pressed in lists whose choices are still on their way. */
const early = new Map<HTMLSelectElement, string[]>()

const choicesIn = (list: HTMLSelectElement) => [...list.options].filter(({ disabled }) => !disabled)
const hasChoice = (list: HTMLSelectElement) => choicesIn(list).some(({ value }) => value)

export function noteEarlyKey({ key, currentTarget, ctrlKey, metaKey, altKey }: KeyboardEvent) {
  const list = currentTarget as HTMLSelectElement
  if (hasChoice(list) || ctrlKey || metaKey || altKey || !/^(ArrowDown|\S)$/.test(key)) return
  early.set(list, [...(early.get(list) ?? []), key])
}

/** Whoever goes back to what a list depends on chooses anew. */
function forget({ target }: Event) {
  for (const list of early.keys())
    if (!list.isConnected || list.compareDocumentPosition(target as Node) & Node.DOCUMENT_POSITION_PRECEDING)
      early.delete(list)
}

addEventListener('change', forget, true)

function choose(list: HTMLSelectElement, onChange: (value: string) => void) {
  const keys = early.get(list)
  if (!keys || !hasChoice(list)) return
  early.delete(list)
  const choices = choicesIn(list)
  const text = keys.filter(key => key.length === 1).join('')
  const chosen = text
    ? choices.find(({ label }) => label.toLowerCase().startsWith(text.toLowerCase()))
    : choices[Math.min(choices.indexOf(list.selectedOptions[0]!) + keys.length, choices.length - 1)]
  if (chosen?.value) onChange(chosen.value)
}

class EarlyKeys extends Directive {
  render(_onChange: (value: string) => void) {
    return noChange
  }

  override update({ element }: ElementPart, [onChange]: [(value: string) => void]) {
    // The choices are drawn after this.
    if (early.size) queueMicrotask(() => choose(element as HTMLSelectElement, onChange))
    return noChange
  }
}

/** Who has pressed a key in a list before its choices came has chosen by it once they are there. */
export const earlyKeys = directive(EarlyKeys)
