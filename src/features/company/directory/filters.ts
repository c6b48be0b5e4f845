/*
 * Turns company attributes into directory filters and the choices into a query. readFilters finds
 * the types that exist, filterFields draws a picker for each, and directoryQuery joins what was
 * chosen into strings. The choices pass between them keyed by type id, and a cleared type may
 * remain as a key without a value.
 */
import type { ChosenUnits } from '#features/career/positions/units/chosenUnits'
import { unitPickers } from '#features/career/positions/units/unitPicker'
import { getAllAttributesMaster } from '#features/career/positions/units/units.server'
import { html, nothing, t } from '#frame/view'
import { typeWithCode } from '#server/attributes'
import type { Id } from '#server/read'

const employeeSearchFilters = ['Circle', 'Branch', 'Department', 'Designation', 'Grade']

interface Filter {
  typeId: Id
  name: string
}

/** The filters for which the company has an attribute. */
export async function readFilters(): Promise<Filter[]> {
  const types = await getAllAttributesMaster()
  return employeeSearchFilters.flatMap(name => {
    // A name without a matching type gives an empty array, which flatMap drops, so no picker
    // appears for it.
    const type = typeWithCode(types, name.toLowerCase())
    return type ? [{ typeId: type.attributeTypeId, name }] : []
  })
}

/** The chosen types and their units, as two lists in one order. */
export function directoryQuery(units: ChosenUnits) {
  // Clearing leaves undefined behind, so such keys must go before both lists are built. Units 31
  // for type 3, undefined for 5 and 72 for 7 give "3,7" and "31,72".
  const chosen = Object.keys(units).filter(typeId => units[typeId])
  return {
    attributeTypeIds: chosen.join(),
    attributeUnitIds: chosen.map(typeId => units[typeId]!.value).join(),
  }
}

/** No filter depends on another: each is chosen and cleared alone. */
export function filterFields(types: Filter[], value: ChosenUnits, onChange: (units: ChosenUnits) => void) {
  // The pickers are paired with their types by index below, so both must keep one order.
  const pickers = unitPickers({ types, couplings: [], value, onChange, leastLength: 0 })
  return html`${types.map(
    ({ typeId, name }, index) => html`<div class="d-flex align-items-center gap-1">
      <div class="flex-fill">${pickers[index]}</div>
      ${
        value[typeId]
          ? html`<button
              class="btn btn-icon"
              aria-label="${t('Clear')} ${t(name)}"
              @click=${() => onChange({ ...value, [typeId]: undefined })}
            >
              <i class="bi bi-x-lg"></i>
            </button>`
          : nothing
      }
    </div>`,
  )}`
}
