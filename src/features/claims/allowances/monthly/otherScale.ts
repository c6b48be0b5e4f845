/*
 * Offers two ticks that exclude each other, one for a post and days at a higher scale, the other
 * for a post worked in. Both write to one form, and turning one on while the other is on is
 * refused with a message. The lists of posts are followed by claim type, and the chosen values are
 * exposed together as inputs.
 */
import { tell } from '#frame/popups'
import { type AnyView, html, nothing, t } from '#frame/view'
import { select } from '#ui/choices'
import { tick } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { failedLine } from '#ui/states'
import { isWhollyOnLeave } from './month'
import type { OpenMonth } from './monthlyClaim'
import { areDaysAllowed } from './notices'
import { getclaimingdetail, getworkingdetail } from './setUp.server'

const none = { isHigher: false, claiming: '', selectday: '', isWorkingAs: false, working: '' }

/** Days at a higher scale, or a month of working as somebody else: never both. */
export class OtherScale {
  readonly form: Form<typeof none>
  readonly #higherPosts
  readonly #workingPosts

  constructor(host: AnyView, claimTypeId: () => string) {
    // Post and days are demanded only while the higher scale is ticked, so blanks don't hold up a
    // claim without it.
    this.form = new Form(host, none, ({ isHigher, claiming, selectday }) => ({
      claiming: isHigher && !claiming && 'Please select a post.',
      selectday: isHigher && !selectday && 'Please select the number of days.',
    }))
    this.#higherPosts = new Following(host, claimTypeId, getclaimingdetail)
    this.#workingPosts = new Following(host, claimTypeId, getworkingdetail)
  }

  /**
   * The ticks themselves are left out. Each accepted change of a tick blanks all three values, so
   * a post chosen under one tick can't linger here under the other.
   */
  get inputs() {
    const { claiming, selectday, working } = this.form.values
    return { claiming, selectday, working }
  }

  /**
   * The empty set changes no value, so the form keeps the tick that was on before.
   */
  #refuse(message: string) {
    tell(message, 'Alert')
    this.form.set({})
  }

  /**
   * Starting from the blanks clears the post and days also when the tick is taken off.
   */
  #higherScale = (isHigher: boolean) =>
    this.form.values.isWorkingAs
      ? this.#refuse(
          'If you select Claiming at higher scale, please ensure that Working as is unchecked first.',
        )
      : this.form.set({ ...none, isHigher })

  #workingas = (isWorkingAs: boolean) =>
    this.form.values.isHigher
      ? this.#refuse(
          'If you select Working as, please ensure that Claiming at higher scale is unchecked first.',
        )
      : this.form.set({ ...none, isWorkingAs })

  #posts(name: 'claiming' | 'working', label: string) {
    const posts = name === 'claiming' ? this.#higherPosts : this.#workingPosts
    // After a failure the select gives way to the failed line; until the posts come, it is drawn
    // with an empty list.
    return posts.error
      ? failedLine(posts, t('The posts did not load'))
      : select({ label, empty: t('Select'), choices: posts.value ?? [], ...this.form.bind(name) })
  }

  #days({ figures }: OpenMonth) {
    return select({
      label: t('No. Of Days'),
      empty: t('Select Days'),
      choices: figures.days,
      ...this.form.bind('selectday'),
      // Stands after the bind so that it replaces the bound handler; too many days leave the
      // former choice in place.
      onChange: selectday => this.form.set(areDaysAllowed(selectday, figures) ? { selectday } : {}),
    })
  }

  show(open: OpenMonth) {
    const { isHigher, isWorkingAs } = this.form.values
    // A month wholly on leave locks only the higher scale; "Working as" can still be ticked.
    const isDisabled = isWhollyOnLeave(open.month, open.figures)
    return html`<section class="card card-body py-2">
      ${tick({ label: t('Claiming at higher scale'), isOn: isHigher, isDisabled, onChange: this.#higherScale })}
      ${isHigher ? html`<div class="form py-2">${this.#posts('claiming', t('Post', 'position'))} ${this.#days(open)}</div>` : nothing}
      ${tick({ label: t('Working as'), isOn: isWorkingAs, onChange: this.#workingas })}
      ${isWorkingAs ? html`<div class="py-2">${this.#posts('working', t('Post held'))}</div>` : nothing}
    </section>`
  }
}
