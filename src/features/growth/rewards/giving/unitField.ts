/*
 * A field for one unit of an attribute type, wrapped in its own element so that it can fetch the
 * units by itself. The caller owns the value and gets changes through `onChange`.
 */
import { html, type TemplateResult, t, View } from '#frame/view'
import { getAttributeUnits } from '#server/attributes'
import { select } from '#ui/choices'
import { Following } from '#ui/following'
import { searchSelect } from '#ui/searchList'
import { failedLine } from '#ui/states'

interface Options {
  attributeTypeId: string
  label: string
  value: string | undefined
  /** For a long list: the user types a part of the name. */
  isTyped?: boolean
  onChange: (unitId: string) => void
}

class UnitField extends View<Options> {
  /**
   * Follows the id because the element may be kept while its type changes, as when another cadre
   * is chosen; the new type's units are then fetched.
   */
  private units = new Following(
    this,
    () => this.options.attributeTypeId,
    id => getAttributeUnits(id),
  )

  override render() {
    const { attributeTypeId, isTyped, ...options } = this.options
    if (this.units.error) return failedLine(this.units, `${options.label}: ${t('This did not load')}`)
    const choices = (this.units.value ?? []).map(unit => ({
      value: unit.attributeTypeUnitID,
      label: unit.attributeTypeUnitDescription,
    }))
    // Disabled until the units are there, since the list of choices is empty before that. The
    // type's id keeps the control's id distinct among several fields.
    const control = { ...options, id: `unitOf${attributeTypeId}`, choices, isDisabled: !this.units.value }
    return isTyped ? searchSelect(control) : select({ ...control, empty: t('Select') })
  }
}

customElements.define('hr-unit-field', UnitField)

/** Chooses one unit of an attribute type, and fetches them itself. */
export const unitField = (options: Options): TemplateResult =>
  html`<hr-unit-field class="col-6" .options=${options}></hr-unit-field>`
