/*
 * Edits the organisation units behind attributes, either for a position or for the employee who
 * holds it. Both editors share the same fields and differ in what they read and where they save.
 * The stored units go into the form, and the attribute types stay in `stored` to draw the pickers
 * and to shape what is sent.
 */
import { type AnyView, html, t } from '#frame/view'
import type { Id } from '#server/read'
import { Form } from '#ui/form'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { getPositionAttributeDetails, getPositionCodeEmpLevelAttribute } from '../holder/holder.server'
import { type ChosenUnits, sentUnits, unitsIn } from '../units/chosenUnits'
import { unitPickers } from '../units/unitPicker'
import { getAllAttributesMaster, getCouplingMasterDetails } from '../units/units.server'
import { saveEmployeeAttributeDataset, savePositionAttributes } from './edit.server'
import type { EditSet } from './editSet'

interface Stored {
  types: { typeId: Id; name: string }[]
  units: ChosenUnits
}

/**
 * `read` gives the types to offer and the units already chosen. The couplings load beside it,
 * independent of the position or holder.
 */
function attributeFields(host: AnyView, read: () => Promise<Stored>) {
  const form = new Form(host, { units: {} as ChosenUnits })
  const couplings = new Fetched(host, getCouplingMasterDetails)
  const stored = new Fetched(host, async () => {
    const { types, units } = await read()
    form.reset({ units })
    return types
  })
  const fields = (types: Stored['types']) => html`<div class="form">
    ${unitPickers({ types, couplings: couplings.value ?? [], ...form.bind('units'), mark: name => form.mark(name) })}
    ${failedLine(couplings, t('The attributes that depend on others did not load'))}
  </div>`
  return {
    /** As they are sent. */
    get chosen() {
      // Worked out at each reading, so it follows the form; before the types have loaded it is
      // made from an empty list.
      return sentUnits(form.values.units, stored.value ?? [])
    },
    // Ready as soon as there is at least one type; couplings that failed to load do not hold it
    // back, and the fields then show a line about it.
    isReady: () => !!stored.value?.length,
    // Without the couplings a new parent would keep its child.
    show: () =>
      couplings.isLoading
        ? loadingRows()
        : stored.show(fields, { empty: { title: t('No attributes are set up') } }),
  }
}

/**
 * Here the position's own attributes are both the types offered and the source of the chosen
 * units.
 */
export const editPosAtt: EditSet = (host, { positionCode }) => {
  const fields = attributeFields(host, async () => {
    const attributes = await getPositionAttributeDetails(positionCode)
    return { types: attributes, units: unitsIn(attributes) }
  })
  return {
    ...fields,
    // Has to go through `fields`: the spread above copies the getter's value once, so `chosen` on
    // the returned object would stay as it was at the start.
    save: () => savePositionAttributes(positionCode, fields.chosen),
    savedText: 'Position attributes successfully saved',
  }
}

/** The holder's own values, which count before the position's. */
export const ediEmpAttDataset: EditSet = (host, { holderCode }) => {
  const fields = attributeFields(host, async () => {
    // All attribute types are offered, not only those the holder has values for, so that a first
    // value can be given too.
    const [own, all] = await Promise.all([
      getPositionCodeEmpLevelAttribute(holderCode),
      getAllAttributesMaster(),
    ])
    const types = all.map(type => ({
      typeId: type.attributeTypeId,
      name: type.attributeTypeDescription || type.attributeTypeCode,
    }))
    return { types, units: unitsIn(own) }
  })
  return {
    ...fields,
    // Saved under the holder's code, not the position's, and read through `fields` for the same
    // reason as above.
    save: () => saveEmployeeAttributeDataset(holderCode, fields.chosen),
    savedText: 'Employee attributes successfully saved',
  }
}
