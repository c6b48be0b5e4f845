import { inOneLine } from '#base/lines'
import { html, type TemplateResult, t } from '#frame/view'
import { dayText } from '#ui/dayName'

/** Maker and model as people know them; browsers have words of their own for neither. */
export function deviceName(...told: (string | undefined)[]) {
  const words = told.filter(word => !!word)
  const names = words.filter(word => word !== 'none' && word !== 'itsABrowser')
  return names.join(' ') || t(words.length ? 'Browser' : 'Device')
}

export const deviceDay = (time?: number) => (time ? dayText(time) : '')

/** The system and a day, as far as they are known. */
export const deviceDetail = (platform: string, time?: number) => inOneLine(platform, deviceDay(time))

interface Card {
  title: string
  detail: string
  badge?: TemplateResult
  /** What can be done with the device. */
  actions?: TemplateResult
}

/** Devices stand below each other on a phone, and side by side where there is room. */
export const deviceGrid = (cards: TemplateResult[]) =>
  html`<div class="row g-2">${cards.map(card => html`<div class="col-12 col-sm-6">${card}</div>`)}</div>`

export const deviceCard = ({ title, detail, badge, actions }: Card) => html`
  <div class="card h-100">
    <div class="item">
      <span class="icon"><i class="bi bi-phone"></i></span>
      <span><b class="text-break">${title}</b><small>${detail}</small></span>
      ${badge} ${actions}
    </div>
  </div>`
