import { html, type TemplateResult } from '../../frame/view'

interface Card {
  title: string
  detail: string
  badge?: TemplateResult
  /** What can be done with the device. */
  actions?: TemplateResult
}

/** Devices stand below each other on a phone, and side by side where there is room. */
export const deviceGrid = (cards: TemplateResult[]) =>
  html`<ul class="row g-2 list-unstyled m-0">${cards.map(card => html`<li class="col-12 col-sm-6 col-lg-4">${card}</li>`)}</ul>`

export const deviceCard = ({ title, detail, badge, actions }: Card) => html`
  <div class="card h-100">
    <div class="item">
      <span class="icon"><i class="bi bi-phone"></i></span>
      <span class="text-break"><b>${title}</b><small>${detail}</small></span>
      ${badge} ${actions}
    </div>
  </div>`
