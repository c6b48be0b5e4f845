import { pause } from '#base/scope'

/** A control that has the focus, and what stood beside it and beside all that holds it, within its page or popup. */
interface Place {
  control: HTMLElement
  around: { parent: Element; before: Element | null; after: Element | null }[]
}

/** No fields to type in: on a phone each would bring its keyboard. Of tabs only the chosen one. */
const controls =
  ':is(a[href], button:enabled, summary, [tabindex="0"], :is([type="checkbox"], [type="radio"]):enabled):not([tabindex="-1"])'

const isShown = (element: Element) => element.getClientRects().length > 0

const screenOf = (element: Element) => element.closest('#bodyRegion > *, .layer > *, .app > *')

export function placeOfControl(control: HTMLElement): Place {
  const around: Place['around'] = []
  const screen = screenOf(control)
  for (let child: Element = control; screen && child !== screen; child = child.parentElement!)
    around.push({
      parent: child.parentElement!,
      before: child.previousElementSibling,
      after: child.nextElementSibling,
    })
  return { control, around }
}

const fields = ':is(input, select, textarea):enabled'

const firstIn = (element: Element, selector = controls) =>
  [element, ...element.querySelectorAll(selector)].find(
    (found): found is HTMLElement => found.matches(selector) && isShown(found),
  )

/**
 * What has taken the control's place, else what follows it, else what says that nothing is left, else what stands before it.
 * After a field that may be another one: what holds it stands for it, as the keys that are still typed are for no other
 * field, and Tab leads there.
 */
function nearest({ control, around }: Place) {
  const wanted = control.matches('input, select, textarea') ? `${controls}, ${fields}` : controls
  for (const { parent, before, after } of around) {
    if (!parent.isConnected) continue
    const isThere = (beside: Element | null) => beside?.parentElement === parent
    let next = isThere(before)
      ? before!.nextElementSibling
      : isThere(after)
        ? after
        : parent.firstElementChild
    let empty: HTMLElement | undefined
    for (; next; next = next.nextElementSibling) {
      const found = firstIn(next, wanted)
      if (found) return found.matches(controls) ? found : found.parentElement!
      empty ??= firstIn(next, '.state')
    }
    // What stands above an emptied list may be for something else.
    if (empty) return empty
    const found = isThere(before) && firstIn(before!)
    if (found) return found
  }
}

/** The same field, drawn anew: by its id. */
function anew({ control, around }: Place) {
  const again =
    control.id && around.at(-1)?.parent.querySelector<HTMLElement>(`#${CSS.escape(control.id)}:enabled`)
  return again && isShown(again) ? again : undefined
}

/** The page or popup is still there. */
export const isOpen = ({ around }: Place) => !!around.at(-1)?.parent.isConnected

let last: Place | undefined
let standIn: Element | null = null
/** Whose place the stand-in has. */
let missing: Place | undefined

/** The user, or the code, has taken the focus away from where it was. */
export const isLetGo = () => !last

/** The control that had the focus has gone: a screen may lead it to what matters there. */
export const isFocusFree = () => [document.body, standIn].includes(document.activeElement)

/** The control that had the focus can't be used by now, and stands in this element. */
export const isRestingIn = (element: Element) =>
  document.activeElement === document.body && !!last && element.contains(last.control)

/** Gives the focus back to where it was. A control that is disabled gets it as soon as it can be used again. */
export function focusAgain(place: Place) {
  const { control, around } = place
  last = place
  if (control.isConnected && isShown(control)) return control.focus({ preventScroll: true })
  const again = anew(place)
  if (again) return again.focus({ preventScroll: true })
  const screen = around.at(-1)?.parent
  // Another page takes the focus itself; and what is on its way may be what takes the control's place.
  if (!screen?.isConnected || screen.querySelector('.coming, [aria-busy="true"]')) return
  const next = nearest(place)
  if (next) {
    // What only holds a field can't have the focus by itself.
    if (next.tabIndex < 0) next.tabIndex = -1
    next.focus({ preventScroll: true })
  } else if (screen.matches('.layer > *')) (screen as HTMLElement).focus({ preventScroll: true })
  else focusTitle()
  standIn = document.activeElement
  missing = place
}

let isDrawing = false

/** Draws a view anew: the control that has the focus may go with what was there. */
export function keepFocus(draw: () => void) {
  const wasDrawing = isDrawing
  isDrawing = true
  try {
    draw()
  } finally {
    isDrawing = wasDrawing
  }
  if (last && document.activeElement === document.body) focusAgain(last)
  // Its part of the screen may have been drawn only now.
  else if (missing && document.activeElement === standIn) anew(missing)?.focus({ preventScroll: true })
}

/** Tells a screen reader where the user is now, and lets the keyboard go on from the page's top. */
export function focusTitle() {
  const title = document.querySelector<HTMLElement>('#headerRegion h1')
  if (!title) return
  title.tabIndex = -1
  title.focus({ preventScroll: true })
  return title
}

/** What the user came from has gone, and the focus with it: it goes to what has opened, which a screen reader then reads. */
export async function leadTo(view: HTMLElement & { updateComplete: Promise<unknown> }, selector: string) {
  await view.updateComplete
  const opened = view.querySelector<HTMLElement>(selector)
  if (!opened || !isFocusFree()) return
  opened.tabIndex = -1
  opened.focus({ preventScroll: true })
}

const isField = (target: Element | null) => !!target?.matches('input, select, textarea, [contenteditable]')

/** When the user last pressed a key or a finger in a field. Nothing once they did something else, or sent what is there. */
let filledInAt: number | undefined

/** Where the user's last key, tap or click went. */
let usedLast: Element | null = null

export const lastUsed = () => usedLast

/** Whether that was a field, which is still there. */
export const isFillingIn = () => isField(usedLast) && usedLast!.isConnected

function noteFillingIn(event: Event) {
  const target = event.target as Element
  const key = event instanceof KeyboardEvent && event.key
  usedLast = target
  // Enter in a field presses the form's button.
  if (event.type === 'click') return
  if (key === 'Escape' || (key === 'Enter' && target.matches('input, select'))) filledInAt = undefined
  else if (isField(target)) filledInAt = performance.now()
  // What is still typed once a message has opened goes to the message itself.
  else if (!key || !target.matches('[role*="dialog"]')) filledInAt = undefined
}

/** Where the user is typing, settles after a second without a key: what opens by itself takes no letters away. */
export function typingRests(): Promise<void> | undefined {
  if (filledInAt === undefined || !document.activeElement?.matches(':read-write')) return
  const left = filledInAt + 1000 - performance.now()
  if (left > 0) return pause(left).then(typingRests)
}

/**
 * Gives the focus to what answers a message: a field, else the main button, or the harmless one where something gets lost.
 * Where the user is filling in a field they haven't asked for the message, and what they go on typing is no answer.
 */
export function focusAnswer(message: HTMLElement) {
  if (filledInAt !== undefined) return
  // A finger would get the keyboard over the message.
  const canType = matchMedia('(pointer: fine)').matches
  const field = canType && message.querySelector<HTMLElement>('textarea, select, input')
  const harmless = message.querySelector('.btn-danger') && message.querySelector<HTMLElement>('.btn-light')
  const answer = field || harmless || message.querySelector<HTMLElement>('.btn-primary')
  answer?.focus({ preventScroll: true })
}

/** A bar is always in sight: the page stays where it is for what is typed there. */
const markTyping = (focused: EventTarget | null) =>
  document.documentElement.classList.toggle(
    'is-typing-in-bar',
    focused instanceof Element && isField(focused) && !!focused.closest('.app-bar, .app-actions'),
  )

/** Remembers what has the focus, until the user or the code takes it away from there. */
export function followFocus() {
  addEventListener('focusin', ({ target }) => {
    last = placeOfControl(target as HTMLElement)
    markTyping(target)
  })
  addEventListener('focusout', ({ relatedTarget }) => markTyping(relatedTarget))
  for (const type of ['keydown', 'pointerdown', 'click'])
    addEventListener(type, noteFillingIn, { capture: true })
  // Before any listener of the control's own, whose drawing would find the focus gone. A changed field tells its change
  // on the way out, before its blur.
  for (const type of ['change', 'blur'])
    addEventListener(
      type,
      ({ target }) => {
        // The box for a file is never in sight: the button that opened it has the focus still.
        if (isDrawing || !(target instanceof Element) || target.matches(':disabled, [inert] *, [type=file]'))
          return
        if (target !== document.activeElement) last = undefined
      },
      { capture: true },
    )
}
