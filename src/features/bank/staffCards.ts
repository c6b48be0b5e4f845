import { getEmployeeCode, getEmployeeName } from '#base/identity'
import { user } from '#base/user'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { facts } from '#ui/facts'
import { mailText } from '#ui/mailText'
import { avatar } from '#ui/person'

/** Who is logged in, at the top of a dashboard. */
export const ownCard = (): TemplateResult => html`
  <section class="card mb-2">
    <div class="item">
      ${avatar(getEmployeeName(), user?.EmployeePhoto, 'lg')}
      <span>
        <b>${getEmployeeName()}</b>
        <small>${t('PF Index')} - ${getEmployeeCode().toUpperCase()}</small>
        ${user?.Email ? html`<small>${mailText(user.Email.toLowerCase())}</small>` : nothing}
      </span>
    </div>
  </section>`

/** A label, which is translated where it is a text, and what a tap does. */
export type CardAction = [label: string | TemplateResult, run: () => unknown]

interface ListCard {
  /** An avatar or an icon. */
  picture?: TemplateResult
  title: string
  detail?: string
  /** What screen readers call the card, where its title doesn't tell it from the others. */
  label?: string
  badges?: (TemplateResult | false | '' | undefined)[]
  /** By their labels; "-" stands for one that is missing. */
  values?: Record<string, unknown>
  /** Stands below the values. */
  more?: unknown
  actions?: (CardAction | false | undefined)[]
}

/** A role or a case in a `stack`. */
export function listCard({ picture, title, detail, label = title, values, more, ...card }: ListCard) {
  const badges = card.badges?.filter(Boolean) ?? []
  const actions = card.actions?.filter(action => !!action) ?? []
  return html`
    <article class="card" aria-label=${label}>
      <div class="item">${picture}<span><b>${title}</b>${detail ? html`<small>${detail}</small>` : nothing}</span></div>
      <div class="stack gap-3 px-3 pb-3">
        ${badges.length ? html`<div class="d-flex flex-wrap gap-2">${badges}</div>` : nothing}
        ${values ? facts(values, { missing: '-', isInPairs: true }) : nothing} ${more}
        ${
          actions.length
            ? html`<div class="d-flex gap-2">
                ${actions.map(
                  ([name, run]) =>
                    html`<button class="btn btn-light btn-sm flex-fill" type="button" @click=${() => run()}>${typeof name === 'string' ? t(name) : name}</button>`,
                )}
              </div>`
            : nothing
        }
      </div>
    </article>`
}
