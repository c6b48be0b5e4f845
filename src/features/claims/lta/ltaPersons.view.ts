/*
 * Lists the travellers of a claim and, where the opener passes `onChange`, offers a small form
 * that adds one more. Just the half-typed entry, relation and name, is kept here; the list belongs
 * to the opener. Adding and removing therefore hand a new array to `onChange`, and the change
 * shows once the opener passes that array back as `persons`. After each redraw `onTyped` hears
 * whether an entry has been begun.
 */
import { placeTaken } from '#frame/secondTap'
import { html, nothing, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { staying } from '#ui/staying'
import type { Traveller } from './lta.server'

interface Options {
  persons: Traveller[]
  relations: Omit<Traveller, 'NAME'>[]
  /** Without it the list is only read. */
  onChange?: (persons: Traveller[]) => void
  /** Told whether somebody who has been begun still has to be added. */
  onTyped?: (isPending: boolean) => void
}

/** Who took the journey. */
export default class LtaPersons extends View<Options> {
  /**
   * Kept beside the form's values, not in them, so `add` has to clear it separately from
   * `form.reset()`.
   */
  @staying @state() private relation = ''
  /**
   * The check reads the relation and the list at the time it runs. With Asha listed under relation
   * 1, " asha " under 1 is refused, while the same name under relation 2 passes.
   */
  private form = new Form(this, { name: '' }, ({ name }) => ({
    relation: !this.relation && 'Please select a relation.',
    name: name.trim()
      ? this.options.persons.some(
          ({ RELATIONSHIP, NAME }) =>
            RELATIONSHIP === this.relation && NAME.toLowerCase() === name.trim().toLowerCase(),
        ) && 'This person is listed already.'
      : 'Please enter a name.',
  }))

  /** Also who has come back has yet to be added. */
  override updated() {
    // The name is trimmed, so a field that holds only spaces doesn't count as begun.
    this.options.onTyped?.(!!this.relation || !!this.form.values.name.trim())
  }

  private add() {
    if (!this.form.check()) return
    const { persons, relations, onChange } = this.options
    const { relation: RELATIONSHIP } = this
    // The select keeps only the id, so the label is looked up here; an id that isn't among the
    // relations gives an empty label.
    const RELATIONTYPE = relations.find(one => one.RELATIONSHIP === RELATIONSHIP)?.RELATIONTYPE ?? ''
    // A new array leaves the opener's own untouched. The name is stored trimmed, just as the
    // duplicate check compared it.
    onChange?.([...persons, { RELATIONSHIP, RELATIONTYPE, NAME: this.form.values.name.trim() }])
    placeTaken()
    this.relation = ''
    this.form.reset()
  }

  private chooseRelation = (relation: string) => {
    this.relation = relation
  }

  override render() {
    const { persons, relations, onChange } = this.options
    const row = (person: Traveller) => html`<li class="list-group-item">
      <span><b>${person.NAME}</b><small>${person.RELATIONTYPE}</small></span>
      ${
        onChange
          ? html`<button
              class="btn btn-icon"
              aria-label=${`${t('Remove')} ${person.NAME}`}
              @click=${() => onChange(persons.filter(other => other !== person))}
            >
              <i class="bi bi-x-lg"></i>
            </button>`
          : nothing
      }
    </li>`
    const choices = relations.map(({ RELATIONSHIP, RELATIONTYPE }) => ({
      value: RELATIONSHIP,
      label: RELATIONTYPE,
    }))
    return html`
      ${persons.length ? html`<ul class="list-group">${persons.map(row)}</ul>` : nothing}
      ${
        onChange
          ? html`<div class="form"><div class="row">
                <div class="col-5">${select({ label: t('Relation'), empty: t('Select'), choices, value: this.relation, isRequired: !persons.length, ...this.form.mark('relation'), onChange: this.chooseRelation })}</div>
                <div class="col-7">${field({ label: t('Name'), autocapitalize: 'words', ...this.form.bind('name'), isRequired: !persons.length })}</div>
              </div></div>
              <button class="btn btn-light" @click=${this.add}><i class="bi bi-plus-lg"></i>${t('Add person')}</button>`
          : nothing
      }`
  }
}
