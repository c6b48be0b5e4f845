import { noChange, nothing } from 'lit'
import { type AttributePart, Directive, directive, type PropertyPart } from 'lit/directive.js'
import { setCommittedValue } from 'lit/directive-helpers.js'
import { plainDigits, plainSigns } from '#base/plainText'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { grow } from '#frame/growing'
import type { Typing } from './typing'

type Box = HTMLInputElement | HTMLTextAreaElement

interface Entry {
  value: string
  typing?: Typing
  onInput?: (value: string) => void
  onChange?: (value: string) => void
}

declare global {
  interface SessionVars {
    /** Texts that were typed and can't be values. */
    slips: Set<string>
  }
}

const unread = new Map<Box, string>()

/** Keeps what is wrong with a text that stands in a box and can't be its value, such as half a date. */
export function keepFault(box: Box, fault: string | undefined) {
  if (fault) unread.set(box, fault)
  else unread.delete(box)
}

/** What stands in the boxes of a view and can't be their values; a form's check names it. */
export function unreadIn(view: HTMLElement) {
  for (const box of unread.keys()) if (!box.isConnected) unread.delete(box)
  return [...unread].filter(([box]) => view.contains(box) && !box.disabled)
}

/** Takes away what stands in a box and is no value. A box that keeps its text elsewhere listens for "reset". */
export function clear(box: Box) {
  if (box === typedIn) typedIn = undefined
  unread.delete(box)
  box.value = ''
  box.dispatchEvent(new Event('reset'))
}

/**
 * The date or time that somebody is typing. Browsers tell each key: nothing while a part is missing, day 1 on the way
 * to 15, the year 0002. None of it counts before the field is left, or Enter or Escape is pressed.
 */
let typedIn: Box | undefined
/** What a picker changes comes without a key, and counts at once. */
let isKeyDown = false

const hasParts = ({ type }: Box) => ['date', 'time', 'month'].includes(type)

/** The texts after the last edit. They may be written in another way than their values. */
const texts = new WeakMap<Box, string>()

/** What the text in the box stands for, and what is wrong with it. */
function read(box: Box, typing?: Typing): [value: string, fault?: string] {
  const isOddYear = hasParts(box) && box.type !== 'time' && /^(0|\d{5})/.test(box.value)
  if (box.validity.badInput || isOddYear) {
    if (box.type === 'number') return ['', t('Please enter the number.')]
    return ['', t(box.type === 'time' ? 'Please enter the whole time.' : 'Please enter the whole date.')]
  }
  const value = typing?.read?.(box.value) ?? box.value
  return [value, (box.value && typing?.fault?.(value || box.value)) || undefined]
}

/** Holds the text to the rule, and leaves the caret where the user is writing. */
function hold(box: Box, { value, typing }: Entry) {
  if (hasParts(box)) return
  const isNumber = box.type === 'tel' || ['numeric', 'decimal', 'tel'].includes(box.inputMode)
  const typed = isNumber ? plainDigits(box.value) : box.value
  const plain = box.type === 'password' ? typed : plainSigns(typed)
  const text = typing?.(plain, texts.get(box) ?? value) ?? plain
  if (text !== box.value) {
    const fromEnd = box.selectionEnd === null ? undefined : box.value.length - box.selectionEnd
    box.value = text
    const caret = Math.max(0, text.length - (fromEnd ?? 0))
    if (fromEnd !== undefined) box.setSelectionRange(caret, caret)
  }
  texts.set(box, text)
}

/** A phone's keyboard holds on to a word until it is whole: what is changed before that comes twice. */
const tellWord = ({ target }: Event) => target!.dispatchEvent(new InputEvent('input', { bubbles: true }))

/** What waits for the end of a press, while there is one. A finger's is told once it is known to be a tap. */
let afterwards: (() => void)[] | undefined

function press() {
  afterwards ??= []
}

function letGo() {
  const settles = afterwards ?? []
  afterwards = undefined
  for (const settle of settles) settle()
}

addEventListener('mousedown', press, true)
// No "mouseup" comes from a locked control, from a frame, or after a drag.
for (const type of ['mouseup', 'click', 'dragend', 'keydown']) addEventListener(type, letGo, true)

/** A press on a button ends the typing too. Nothing may move away under it before it is a click. */
export function afterPress(settle: () => void) {
  if (afterwards) afterwards.push(settle)
  else settle()
}

/** The box that has been tapped or typed in since it has the focus. */
let inUse: EventTarget | null = null
addEventListener('input', ({ target }) => {
  inUse = target
})
addEventListener('focusout', () => {
  inUse = null
})

/**
 * Whoever taps a short number, or an amount such as 800.00, means to write over it: 7 isn't to make 70. A second tap sets
 * the caret, as does the first one in a longer number, which may be a code.
 */
addEventListener('click', ({ target, pointerType }) => {
  if (!(target instanceof HTMLInputElement) || target.readOnly) return
  const isFirst = target !== inUse
  inUse = target
  const { inputMode, value, selectionStart, selectionEnd } = target
  if (!['numeric', 'decimal'].includes(inputMode) || !/^\d{1,3}$|[.,]\d\d$/.test(value)) return
  if (isFirst && selectionStart === selectionEnd) target.select()
  // What is selected stays so under a finger.
  const isAll = selectionStart === 0 && selectionEnd === value.length
  if (!isFirst && isAll && pointerType === 'touch') target.setSelectionRange(value.length, value.length)
})

/** What a box does with what people enter. */
export function entry(options: Entry) {
  const { value, typing, onInput, onChange } = options

  function settle(box: Box) {
    if (box !== typedIn) return
    typedIn = undefined
    const [entered, fault] = read(box)
    const isAsBefore = entered === value && fault === unread.get(box)
    keepFault(box, fault)
    if (isAsBefore) return
    onInput?.(entered)
    onChange?.(entered)
  }

  const tell = (told?: Entry['onInput']) => (event: Event) => {
    const box = event.target as Box
    if ((event as InputEvent).isComposing) box.addEventListener('compositionend', tellWord, { once: true })
    else if (event.type === 'input') hold(box, options)
    if (box === typedIn && isKeyDown) return
    typedIn = undefined
    const [entered, fault] = read(box, typing)
    keepFault(box, fault)
    if (fault) sessionVars.slips = (sessionVars.slips ?? new Set()).add(entered)
    told?.(entered)
  }

  return {
    onInput: tell(onInput),
    onChange: tell(onChange),
    onKeydown(event: KeyboardEvent) {
      const box = event.target as Box
      if (!hasParts(box)) return
      if (event.key === 'Enter' || event.key === 'Escape') settle(box)
      else if (!event.altKey && /^(\S|Backspace|Delete|ArrowUp|ArrowDown)$/.test(event.key))
        [typedIn, isKeyDown] = [box, true]
    },
    onKeyup() {
      isKeyDown = false
    },
    onBlur(event: Event) {
      afterPress(() => settle(event.target as Box))
    },
  }
}

class Standing extends Directive {
  #last?: string

  render(value: string, _typing?: Typing, _isGiven?: boolean) {
    return value
  }

  override update(part: PropertyPart, [value, typing, isGiven]: [string, Typing?, boolean?]) {
    const box = part.element as Box
    const isNew = value !== this.#last
    this.#last = value
    if (box === typedIn || read(box, typing)[0] === value || (unread.has(box) && !isNew)) return noChange
    texts.delete(box)
    // The box of what was typed before may be a new one. What the app has filled in isn't judged: a fuel rate of four
    // decimals would hold up its form.
    if (unread.has(box) || (!isGiven && sessionVars.slips?.has(value)))
      keepFault(box, value ? typing?.fault?.(value) : undefined)
    setCommittedValue(part)
    if (box instanceof HTMLTextAreaElement) requestAnimationFrame(() => grow(box))
    // What is filled in under the user's hands is replaced by the next key, as what was selected there would have been.
    if (box === document.activeElement && box.selectionStart === 0 && box.selectionEnd === box.value.length)
      queueMicrotask(() => box.select())
    return value
  }
}

/** Puts the value into its box, unless what stands there means the same, or is being typed. */
export const standing = directive(Standing)

class Limit extends Directive {
  render(limit: string | number | undefined) {
    return limit ?? nothing
  }

  override update(part: AttributePart, [limit]: [string | number | undefined]) {
    return part.element === typedIn ? noChange : this.render(limit)
  }
}

/** An attribute such as `min`. With a new one browsers empty the date that somebody is typing: it waits for the end. */
export const limit = directive(Limit)
