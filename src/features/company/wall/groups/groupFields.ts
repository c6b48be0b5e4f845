/*
 * Builds the body of a group's form: icon, name, description, dates, attributes with their units,
 * and three lists of people. Nothing is kept here: values are read from `form.values` at each
 * draw, and changes go back through `form.bind` or `form.set`. The attribute types arrive already
 * fetched, or on their way, from the caller, while units and people are asked for as the user
 * searches. Checking and saving are left to whoever owns the form.
 */
import { repeat } from 'lit/directives/repeat.js'
import { today } from '#base/days'
import { chooseFile, pictures } from '#device/chosenFiles'
import { html, t } from '#frame/view'
import { type AttributeType, getAttributeUnits } from '#server/attributes'
import { getEmployeeDirectory } from '#ui/directory.server'
import { field } from '#ui/field'
import type { Form } from '#ui/form'
import { avatar } from '#ui/person'
import { matching, searchSeveral } from '#ui/searchList'
import { type Fetched, failedLine } from '#ui/states'
import { limitedTo } from '../limitedTo'
import type { GroupDraft } from './groupDraft'
import type { AddedAttribute, Named } from './groups.server'

type GroupForm = Form<GroupDraft>

/**
 * A chooser that yields no file leaves the icon as it was.
 */
async function chooseIcon(form: GroupForm) {
  const icon = await chooseFile({ endings: pictures, photo: { width: 512, height: 512 } })
  if (icon) form.set({ icon })
}

/**
 * One button does both: with an icon it empties the field, without one it opens the chooser. A
 * chosen `File` has no address yet, so `previewOf` supplies one; a stored icon is passed on as it
 * is.
 */
function iconField(form: GroupForm, previewOf: (file: File) => string) {
  const { icon, name } = form.values
  return html`<div class="item p-0">
    ${avatar(name, icon instanceof File ? previewOf(icon) : icon, 'lg')}
    <button class="btn btn-light btn-sm" type="button" @click=${() => (icon ? form.set({ icon: '' }) : chooseIcon(form))}>
      ${t(icon ? 'Remove the icon' : 'Choose an icon')}
    </button>
  </div>`
}

async function unitsOf({ value }: AddedAttribute) {
  const units = await getAttributeUnits(value)
  return units.map(unit => ({
    value: unit.attributeTypeUnitID,
    label: unit.attributeTypeUnitDescription,
  }))
}

/**
 * The mark carries the attribute's id, so that the unit fields of several attributes are told
 * apart.
 */
function unitField(form: GroupForm, attribute: AddedAttribute) {
  return searchSeveral<Named>({
    ...form.mark(`unit ${attribute.value}`),
    label: attribute.label,
    choices: async text => matching(await unitsOf(attribute), text),
    leastLength: 0,
    delay: 0,
    value: attribute.units,
    // The entry is found by identity in the values of that moment, and a new array is set. With
    // attributes A and B, choosing units for B gives A untouched and a copy of B with the new
    // units.
    onChange: units =>
      form.set({
        addedAttributes: form.values.addedAttributes.map(one =>
          one === attribute ? { ...one, units } : one,
        ),
      }),
  })
}

function attributeFields(form: GroupForm, types: Fetched<AttributeType[]>) {
  // A newly chosen attribute starts without units, and `groupFaults` objects to it until one is
  // chosen.
  const choices = types.value?.map(type => ({
    value: type.attributeTypeId,
    label: type.attributeTypeDescription,
    units: [],
  }))
  // The attribute's id is the key, so a unit field keeps its own elements when an attribute before
  // it is removed.
  return html`
    ${searchSeveral<AddedAttribute>({ label: t('Select Attribute'), choices, ...form.bind('addedAttributes') })}
    ${failedLine(types, t('The attributes did not load'))}
    ${repeat(
      form.values.addedAttributes,
      ({ value }) => value,
      attribute => unitField(form, attribute),
    )}`
}

/**
 * Code E7 in department Sales gives the detail "(E7 Sales)"; an empty department leaves "(E7)"
 * thanks to the trim. Someone without a name is labelled with the code.
 */
async function employeeSearchText(searchTerm: string) {
  const { data } = await getEmployeeDirectory({ pageSize: 50, searchTerm })
  return data.map(({ code, name, department }) => ({
    value: code,
    label: name || code,
    detail: `(${`${code} ${department}`.trim()})`,
  }))
}

const peopleList = (form: GroupForm, list: 'members' | 'admins' | 'approvers', label: string) =>
  searchSeveral<Named>({
    label,
    choices: employeeSearchText,
    leastLength: 4,
    noMatch: t('No Record Found'),
    ...form.bind(list),
  })

export function groupFields(
  form: GroupForm,
  types: Fetched<AttributeType[]>,
  previewOf: (file: File) => string,
) {
  const { name, description, startDate } = form.values
  return html`
    ${iconField(form, previewOf)}
    ${field({ label: t('Group name'), ...limitedTo(50, name), ...form.bind('name') })}
    ${field({ label: t('Description'), type: 'textarea', ...limitedTo(250, description), ...form.bind('description') })}
    <div class="row">
      <div class="col-6">${field({ label: t('Start date'), type: 'date', min: today(), ...form.bind('startDate') })}</div>
      <div class="col-6">${field({ label: t('End date'), type: 'date', min: startDate, ...form.bind('endDate') })}</div>
    </div>
    <h2 class="mt-2">${t('Who belongs to it')}</h2>
    ${attributeFields(form, types)}
    ${peopleList(form, 'members', t('Members'))}
    ${peopleList(form, 'admins', t('Administrators'))}
    ${peopleList(form, 'approvers', t('Approvers'))}`
}
