/*
 * Lets the user pick units per attribute and closes with them as the filter of a list. The
 * attribute types are needed to show the pickers, while the couplings between attributes may fail:
 * the pickers then work without them and a line says so. Changes stay in the popup until Apply,
 * and Clear closes it with an empty filter.
 */
import type { ChosenUnits } from '#features/career/positions/units/chosenUnits'
import { unitPickers } from '#features/career/positions/units/unitPicker'
import {
  getAllAttributesMaster,
  getCouplingMasterDetails,
  type PositionAttributeType,
} from '#features/career/positions/units/units.server'
import { html, state, t, View } from '#frame/view'
import { checkReadable } from '#ui/sending'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'

/** Gives the units to which a list is narrowed. */
export default class LifeCycleAttSearchPopup extends View<{ filter: ChosenUnits }, ChosenUnits> {
  @state() private edited?: ChosenUnits
  private types = new Fetched(this, getAllAttributesMaster)
  private couplings = new Fetched(this, getCouplingMasterDetails)

  /**
   * Until something is changed this is the filter the popup was opened with, so Apply without a
   * change gives that one back.
   */
  private get filter() {
    return this.edited ?? this.options.filter
  }

  private fields = (types: PositionAttributeType[]) => html`
    ${unitPickers({
      types: types.map(type => ({ typeId: type.attributeTypeId, name: type.attributeTypeDescription })),
      couplings: this.couplings.value ?? [],
      value: this.filter,
      leastLength: 0,
      onChange: filter => {
        this.edited = filter
      },
    })}
    ${failedLine(this.couplings, t('The attributes that depend on others did not load'))}`

  override render() {
    return sheet(this, {
      title: t('Filters'),
      body: this.types.show(this.fields, { empty: { title: t('No attributes to filter by') } }),
      foot: html`<div class="d-flex gap-2">
        <button class="btn btn-light flex-fill" type="button" @click=${() => this.close({})}>${t('Clear')}</button>
        <button class="btn btn-primary flex-fill">${t('Apply')}</button>
      </div>`,
      // A field whose text matches no entry keeps the popup open; otherwise a mistyped unit would
      // be dropped unnoticed.
      onSubmit: () => checkReadable(this) && this.close(this.filter),
    })
  }
}
