/*
 * Draws the fields of a separation form, choosing a control for each by its field type. No state
 * is kept here: values, faults and worked-out texts are read from the form on each render, and
 * changes go back through its entries or through the setters that adjust dependent fields as well.
 */
import { repeat } from 'lit/directives/repeat.js'
import { elcRemarkValidations } from '#base/checks'
import { html, nothing, t } from '#frame/view'
import { isSameId } from '#server/read'
import { radios, select } from '#ui/choices'
import { dayText } from '#ui/dayName'
import { field, tick } from '#ui/field'
import { failedLine } from '#ui/states'
import type { Typing } from '#ui/typing'
import { letterControl } from '../letters'
import { attachmentField } from './attachment'
import { keys, recordFile, type SeparationField } from './fields'
import type { SeparationForm } from './form'
import { recover, waive } from './notice'
import { pickDate } from './serverChecks'

/**
 * Drops the characters that the check objects to and keeps the rest in order.
 */
const likeRemark: Typing = text => [...text].filter(char => !elcRemarkValidations(char)).join('')

/** What every control of a field is given. */
interface Common {
  id: string
  label: string
  isDisabled: boolean
  isRequired: boolean
  error?: string
}

function list(form: SeparationForm, field: SeparationField, common: Common) {
  // The type goes through setType, because a new type also clears the reason and may move the last
  // working day. Other lists set just their own value.
  const isType = field.key === form.typeKey
  const isReason = field.key === keys.reason
  const offered = form.offered(field)
  const value = form.text(field.key)
  // A filed value stays, also where it is offered no more.
  const name = isReason && !form.reasons.value ? '…' : value
  // With 1 and 2 on offer and 7 filed, 7 is added as a choice under its own id as name. A reason
  // shows "…" instead until the reasons have loaded.
  const kept = value && !offered.some(({ id }) => isSameId(id, value)) ? [{ id: value, name }] : []
  return html`${select({
    ...common,
    value,
    empty: t('--Select--'),
    choices: [...offered, ...kept].map(({ id, name }) => ({ value: String(id), label: name })),
    onChange: chosen => (isType ? form.setType(chosen) : form.entries.set({ [field.key]: chosen })),
  })}
  ${isReason ? failedLine(form.reasons, t('The reasons did not load')) : nothing}`
}

function file(form: SeparationForm, one: SeparationField, { label, isDisabled, ...shown }: Common) {
  // The form makes an attachment for each field of type file when it is built, so the lookup finds
  // one. A disabled file falls through to the plain letter below.
  if (one.fieldType === 'file' && !isDisabled) return attachmentField(label, form.files.get(one.key)!, shown)
  const letter = recordFile(one, form.stored)
  return letter ? letterControl(form.host, t(one.label), letter) : nothing
}

function control(form: SeparationForm, one: SeparationField, isOpen: boolean) {
  const { key, fieldType } = one
  const { id, value, error, onInput } = form.entries.bind(key)
  const isDisabled = !isOpen || form.isFixed(one)
  // A field that can't be changed is not marked as required, since the user couldn't fill it.
  const common = { id, isDisabled, error, isRequired: one.isMandatory && !isDisabled, label: t(one.label) }
  switch (fieldType) {
    case 'list':
      return list(form, one, common)
    case 'file':
    case 'letter':
      return file(form, one, common)
    case 'check':
      // The waiver needs setWaiver, which also moves the starting choice of the conditional
      // approval.
      return tick({
        ...common,
        isOn: !!value,
        onChange: key === keys.waiver ? isOn => form.setWaiver(isOn) : onInput,
      })
    case 'date':
      // A closed date is written out as text, without limits or a fault.
      if (isDisabled) return field({ ...common, value: dayText(form.text(key)) })
      // shownDate gives the picked day while the server's answer is pending, and the value from
      // the entries otherwise. A fault from the entries goes before one from the limits.
      return field({
        ...common,
        ...form.limits(key),
        error: error ?? form.dateFault(one),
        type: 'date',
        value: form.shownDate(key),
        onChange: day => pickDate(form, one, day),
      })
    // Field types without a case of their own end up as a text area. The value comes from
    // form.text, so that days of notice which are worked out appear here too.
    default:
      return field({
        ...common,
        type: 'textarea',
        value: form.text(key),
        note: key === keys.recovered && form.hopesForWaiver ? t('If the waiver is granted') : undefined,
        typing: form.kind.holdsTexts ? likeRemark : undefined,
        onInput,
      })
  }
}

/**
 * The form sends this choice through Number, so the values of both options have to stay numeric
 * texts.
 */
const conditionalApproval = (form: SeparationForm) =>
  radios({
    ...form.entries.bind(keys.condition),
    label: t('Conditional approval'),
    choices: [
      { value: waive, label: t('Waive the shortfall') },
      { value: recover, label: t('Recover the shortfall') },
    ],
  })

function disclaimer(form: SeparationForm, isOpen: boolean) {
  // The value is taken out because the tick box expects it as isOn.
  const { value, ...bound } = form.entries.bind(keys.disclaimer)
  return html`<fieldset>
    <legend class="h2 is-required">${t('Disclaimer')}</legend>
    <div class="w-100 d-grid">${tick({ ...bound, label: form.disclaimer, isOn: !!value, isDisabled: !isOpen })}</div>
  </fieldset>`
}

/** The form's fields in their order; the conditional approval stands under the days that it settles. */
export function renderDynamicFields(form: SeparationForm, isOpen: boolean) {
  const { fields } = form
  // Without a field for the recovered days the choice follows the last field; a form with no
  // fields doesn't show it.
  const settled = fields.find(({ key }) => key === keys.recovered) ?? fields.at(-1)
  // Keyed by field, so that controls keep their elements when the waiver's file comes or goes
  // between them.
  return html`<div class="card card-body form">
    ${repeat(
      fields,
      ({ key }) => key,
      one => html`${control(form, one, isOpen)}
      ${one === settled && form.notice.isConditional ? conditionalApproval(form) : nothing}`,
    )}
    ${form.disclaimer ? disclaimer(form, isOpen) : nothing}
  </div>`
}
