import { tell } from '#frame/popups'
import { type AnyView, html, nothing, t } from '#frame/view'
import { select } from '#ui/choices'
import { field, tick } from '#ui/field'
import { Form } from '#ui/form'
import { isWhollyOnLeave } from './month'
import type { OpenMonth } from './monthlyClaim'
import { areDaysAllowed } from './notices'

const none = { isOfficiating: false, LetterNo: '', PfIndexNo: '', days: '' }

/** The days on which somebody who is permanently officiating did so. */
export class Officiating {
  readonly form: Form<typeof none>

  constructor(host: AnyView) {
    this.form = new Form(host, none, ({ isOfficiating, days }) => ({
      days: isOfficiating && !days && 'Please select the number of days.',
    }))
  }

  #checkBoxChange(isOn: boolean, { month, figures }: OpenMonth) {
    const isRefused = isOn && isWhollyOnLeave(month, figures)
    if (isRefused) tell('You cannot officiate in a month that you spent wholly on leave.')
    this.form.set({ ...none, isOfficiating: isOn && !isRefused })
  }

  #details({ figures }: OpenMonth) {
    const { form } = this
    return html`<div class="form py-2">
      <div class="row">
        <div class="col-6">${field({ label: t('Letter No.'), maxLength: 30, ...form.bind('LetterNo') })}</div>
        <div class="col-6">${field({ label: t('Pf Index No.'), note: t('Of the person you stood in for'), maxLength: 30, ...form.bind('PfIndexNo') })}</div>
      </div>
      ${select({
        label: t('No. Of Days'),
        empty: t('Select Days'),
        choices: figures.days,
        ...form.bind('days'),
        onChange: days => form.set(areDaysAllowed(days, figures) ? { days } : {}),
      })}
    </div>`
  }

  show(open: OpenMonth) {
    if (!open.figures.liaison?.PermanentlyOffic) return nothing
    const isOn = this.form.values.isOfficiating
    return html`<section class="card card-body py-2">
      ${tick({ label: t('Permanently Officiating'), isOn, onChange: isOn => this.#checkBoxChange(isOn, open) })}
      <small>${t('For days on which you stood in for somebody above you')}</small>
      ${isOn ? this.#details(open) : nothing}
    </section>`
  }
}
