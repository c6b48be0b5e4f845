import { expect } from 'vitest'
import { userEvent } from 'vitest/browser'
import type { Suite } from '#suite/suite'
import { shownPopup, untilStill } from './wayTo'

type Box = HTMLInputElement & Partial<Pick<HTMLSelectElement, 'options' | 'selectedIndex'>>

/** How many further keys somebody types until an answer is there. */
const lateness = [4, 2, 7, 3]

const fields =
  'select, textarea, input:not([type=file], [type=password], [type=search], [type=color], [role=combobox])'

const isField = (element: Element | null): element is Box =>
  !!element?.matches(fields) && !element.matches(':disabled, [readonly]')

const isList = ({ type }: Box) => type.startsWith('select')
const isChoice = ({ type }: Box) => /checkbox|radio/.test(type)
const isText = (box: Box) => !isList(box) && !isChoice(box) && !/date|time|month/.test(box.type)

/** Tells a field from all others, also where it is drawn anew. The answers of one question share their name. */
function nameOf(box: Box, within: Element) {
  const plain = (one: Box) => {
    const label = one.type === 'radio' ? '' : (one.labels?.[0]?.textContent ?? one.ariaLabel ?? '')
    return `${label} (${(one.id || one.name).replace(/^form\d+-/, '')})`.replace(/\s+/g, ' ').trim()
  }
  const name = plain(box)
  const alike = [...within.querySelectorAll<Box>(fields)].filter(one => plain(one) === name)
  return box.type === 'radio' ? name : `${name} ${alike.indexOf(box) + 1}`
}

const shownIn = (box: Box) => (isChoice(box) ? String(box.checked) : box.value)

/** Whether no field can be used before an answer has come. */
const isCovered = () => !!document.querySelector('#loaderRegion:not([hidden], [data-leaves-fields])')

const isSame = (one: string, other: string) =>
  one === other || (!!one && !!other && Number(one) === Number(other))

function keysFor(box: Box, count: number) {
  if (isList(box)) return ['{ArrowDown}']
  if (isChoice(box)) return [' ']
  if (box.type === 'date') {
    const [year, month, day] = (box.min || '2026-03-10').split('-')
    return [...`${month}${day}${year}`]
  }
  if (box.type === 'time') return [...'0930AM']
  const isNumber = /numeric|decimal|tel/.test(box.inputMode) || /tel|number/.test(box.type)
  return [...(isNumber ? `${11 + count}` : `Word ${count}`)]
}

interface Typed {
  keys: string[]
  /** What stood there after the last key. */
  shown: string
}

/** What the form had to say of it is read, and answered by the main button. */
async function readMessages(suite: Suite) {
  await untilStill(suite)
  for (let read = 0; read < 20; read++) {
    const message = [...document.querySelectorAll<HTMLElement>('[role=alertdialog]')].at(-1)
    if (!message) return
    message.querySelector<HTMLElement>('.btn-primary, .btn')!.click()
    await untilStill(suite)
  }
}

/** Enters the same once more, and waits for what the form makes of it. */
async function typePatiently(suite: Suite, box: Box, { keys, shown }: Typed) {
  box.focus()
  if (isList(box)) {
    // It had no choices yet.
    box.value = shown || [...box.options!].find(({ disabled, value }) => value && !disabled)?.value || ''
    box.dispatchEvent(new Event('change', { bubbles: true }))
  } else if (isChoice(box)) {
    if (shownIn(box) !== shown) box.click()
  } else {
    if (isText(box)) box.select()
    for (const key of keys) await userEvent.keyboard(key)
  }
  box.blur()
  await readMessages(suite)
}

/** From now on each answer arrives some keys after it was asked for. */
function delayAnswers(suite: Suite) {
  const underWay = new Set<{ keys: number; arrive: () => void }>()
  let answers = 0
  suite.line = () =>
    new Promise<void>(arrive => {
      underWay.add({ keys: lateness[answers++ % lateness.length]!, arrive })
    })
  return {
    async press(key: string) {
      await userEvent.keyboard(key)
      for (const answer of underWay) {
        if (--answer.keys > 0) continue
        underWay.delete(answer)
        answer.arrive()
      }
      await new Promise(requestAnimationFrame)
    },
    end() {
      suite.line = undefined
      for (const { arrive } of underWay) arrive()
    },
  }
}

/** Goes from field to field with Tab. Gives what was typed by the fields' names, and the keys that they have missed. */
async function typeOn(within: HTMLElement, press: (key: string) => Promise<void>) {
  const typed = new Map<string, Typed>()
  const missed = new Map<string, string>()
  const popup = shownPopup()
  for (let steps = 0; steps < 50 && typed.size < 20; steps++) {
    const box = document.activeElement
    if (!box || !within.contains(box)) break
    if (isField(box)) {
      const name = nameOf(box, within)
      if (typed.has(name)) break
      const keys = keysFor(box, typed.size)
      const options = [...(box.options ?? [])]
      const next = options.slice((box.selectedIndex ?? 0) + 1).find(({ disabled }) => !disabled)
      if (isText(box)) box.select()
      for (const key of keys) {
        await press(key)
        const now = document.activeElement
        const isThere = now === box || (isField(now) && nameOf(now, within) === name)
        if (!isThere) missed.set(name, `${missed.get(name) ?? ''}${key}`)
      }
      // A choice may be answered by a question.
      if (!isText(box) && shownPopup() !== popup) {
        missed.delete(name)
        break
      }
      typed.set(name, { keys, shown: next?.value ?? shownIn(box) })
    }
    // A date has several parts.
    for (let parts = 0; parts < 6 && (!parts || document.activeElement === box); parts++) await press('{Tab}')
    if (isField(box) && isCovered()) missed.set(nameOf(box, within), '{Tab}')
  }
  return { typed, missed }
}

/**
 * Types through a form as people do at a desk: by the keyboard alone and without waiting, while the answers are late. In
 * the end it holds what was typed, or what it makes of that also for those who wait.
 */
export async function expectKeysStand(suite: Suite, within: HTMLElement) {
  const boxes = () => [...within.querySelectorAll<Box>(fields)].filter(isField)
  const first = boxes().find(box => box.checkVisibility())
  if (!first) return
  first.focus()
  const { press, end } = delayAnswers(suite)
  const { typed, missed } = await typeOn(within, press)
  end()
  await readMessages(suite)

  // What was chosen may have taken a field away.
  const standing = () =>
    new Map(
      boxes().flatMap(box => (typed.has(nameOf(box, within)) ? [[nameOf(box, within), shownIn(box)]] : [])),
    )
  const stands = standing()
  const faults = [...missed].flatMap(([name, keys]) => (stands.has(name) ? `${name} missed "${keys}"` : []))
  if ([...stands].some(([name, shown]) => !isSame(shown, typed.get(name)!.shown))) {
    for (const [name, entry] of typed) {
      const box = boxes().find(one => nameOf(one, within) === name)
      if (box) await typePatiently(suite, box, entry)
    }
    for (const [name, shown] of standing())
      if (!isSame(shown, stands.get(name) ?? shown))
        faults.push(`${name} holds "${stands.get(name)}", and "${shown}" for those who wait`)
  }
  expect(faults).toEqual([])
}
