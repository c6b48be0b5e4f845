import { html, render } from 'lit'
import { repeat } from 'lit/directives/repeat.js'
import { isKioskLocked } from '#base/kioskLock'
import { t } from '#base/translate'
import { user } from '#base/user'

type Kind = 'success' | 'warning' | 'error'

interface Notice {
  type?: Kind
  title?: string
  message: string
  /** What else the user can do about it. */
  button?: { text: string; onClick: () => unknown }
}

const signs = {
  success: html`<i class="bi bi-check-circle-fill"></i>`,
  warning: html`<i class="bi bi-exclamation-triangle-fill"></i>`,
  error: html`<i class="bi bi-x-circle-fill"></i>`,
}

// Shorter notices are gone before they are read.
const leastDuration = 4000

let notices: Notice[] = []

function draw() {
  const region = document.getElementById('toastRegion')
  if (!region) return
  render(
    repeat(
      notices,
      notice => notice,
      notice => html`
        <div class="toast show">
          ${notice.type && signs[notice.type]}
          <span
            >${notice.title ? html`<b>${notice.title}</b> ` : ''}${notice.message}${
              notice.button &&
              html`<button class="btn d-block px-0 fw-bold" @click=${() => pressed(notice)}>${notice.button.text}</button>`
            }</span
          >
          <button class="btn btn-icon" aria-label=${t('Close')} @click=${() => remove(notice)}>
            <i class="bi bi-x-lg"></i>
          </button>
        </div>`,
    ),
    region,
  )
}

function remove(notice: Notice) {
  notices = notices.filter(shown => shown !== notice)
  draw()
}

function pressed(notice: Notice) {
  remove(notice)
  notice.button?.onClick()
}

function show(notice: Notice, duration: number) {
  // A locked kiosk's screen is everybody's, and what is told here is meant for its operator.
  if (user && isKioskLocked()) return
  if (notices.some(shown => shown.message === notice.message && shown.title === notice.title)) return
  notices = [...notices, notice]
  draw()
  setTimeout(remove, Math.max(duration, leastDuration), notice)
}

/** A short notice that stays over page changes. */
export const toastAlert = (message: string, duration = 1000, title?: string) =>
  show({ message, title }, duration)

/** The same with its kind. Gives what takes it away before its time. */
export function toastrMessage(notice: Notice, duration = 5000) {
  show(notice, duration)
  return () => remove(notice)
}

export function clearToasts() {
  notices = []
  draw()
}
