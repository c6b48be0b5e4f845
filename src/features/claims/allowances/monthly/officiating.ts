/*
 * Lets an employee whose figures carry the permanently-officiating flag enter a letter number, the
 * person stood in for and a number of days. One form holds all entries, and the tick decides
 * whether the detail fields are drawn and whether the days are required. The person search writes
 * its find into that same form, from which the next drawing takes it.
 */
import { tell } from '#frame/popups'
import { type AnyView, html, nothing, t } from '#frame/view'
import { select } from '#ui/choices'
import { chosenPerson } from '#ui/chosenPerson'
import { findColleagues } from '#ui/directory.server'
import { field, tick } from '#ui/field'
import { Form } from '#ui/form'
import { type FoundPerson, PersonSearch } from '#ui/personSearch'
import { isWhollyOnLeave } from './month'
import type { OpenMonth } from './monthlyClaim'
import { areDaysAllowed } from './notices'

/**
 * Serves both as the starting values and as what each change of the tick goes back to.
 */
const none = {
  isOfficiating: false,
  LetterNo: '',
  superior: undefined as FoundPerson | undefined,
  days: '',
}

/** The days on which somebody who is permanently officiating did so. */
export class Officiating {
  readonly form: Form<typeof none>
  readonly #search

  constructor(host: AnyView) {
    // Only the days are demanded, and only while the tick is on; letter number and person may stay
    // blank.
    this.form = new Form(host, none, ({ isOfficiating, days }) => ({
      days: isOfficiating && !days && 'Please select the number of days.',
    }))
    this.#search = new PersonSearch(host, findColleagues, superior => this.form.set({ superior }))
  }

  #checkBoxChange(isOn: boolean, { month, figures }: OpenMonth) {
    const isRefused = isOn && isWhollyOnLeave(month, figures)
    if (isRefused) tell('You cannot officiate in a month that you spent wholly on leave.')
    // Spreading the blanks first drops earlier details, whether the tick goes on, goes off or is
    // refused.
    this.form.set({ ...none, isOfficiating: isOn && !isRefused })
  }

  /**
   * The days' own onChange must follow the bind, whose handler it replaces: a refused number then
   * sets nothing and the earlier days stay.
   */
  #details({ figures }: OpenMonth) {
    const { form } = this
    const { superior } = form.values
    return html`<div class="form py-2">
      ${field({ label: t('Letter No.'), maxLength: 30, ...form.bind('LetterNo') })}
      ${
        superior
          ? chosenPerson(superior, () => form.set({ superior: undefined }))
          : this.#search.show(t('Whom you stood in for'))
      }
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
