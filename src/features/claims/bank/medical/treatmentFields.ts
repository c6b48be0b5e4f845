/*
 * Draws the treatment step of a medical claim from two sources: the form, which holds the entered
 * values, and the sub-type's lists, which give choices, bounds and rules. Small helpers bind each
 * control to its form value by name, so the names must be keys of Treatment. The spouse's amount,
 * the circle and the hospital part appear only when the patient, the rules or the configured
 * fields call for them. A list that failed puts its message where its control would be.
 */
import type { Day } from '#base/days'
import { html, nothing, t } from '#frame/view'
import { type Choice, select } from '#ui/choices'
import { facts } from '#ui/facts'
import { type Field, field } from '#ui/field'
import type { Form } from '#ui/form'
import { coming, failedLine } from '#ui/states'
import type { SubTypeLists } from './subTypeLists'
import { daysInHospital, daysOfStay, isSpouse, spouseLabel, type Treatment } from './treatment'
import { doctorsName, freeText, medicalAmount, validateName } from './typing'

type Name = keyof Treatment

/** The first step of a medical claim: who was treated, for what, when and by whom. */
export function treatmentFields(form: Form<Treatment>, lists: SubTypeLists, claimCode?: string) {
  const { patient, rules, bounds } = lists
  // Until the master list has loaded both are empty, so the selects are drawn without choices.
  const { illnesses = [], circles = [] } = lists.master.value ?? {}

  // What is passed in more comes last and overrides what the form's binding gives, such as
  // isRequired for the spouse's amount.
  const text = (name: Name, label: string, more: Partial<Field>) =>
    field({ label: t(label), ...form.bind(name), ...more })

  // Only the illness passes isDisabled, when the sub-type fixes it; the other selects stay open.
  const choice = (name: Name, label: string, choices: Choice[], isDisabled = false) =>
    select({
      label: t(label),
      empty: t('Select'),
      choices,
      isDisabled,
      ...form.bind(name),
    })

  // The bounds come from the circles. If none has an earliest date, both are undefined and the
  // picker is not limited.
  const treated = (name: Name, label: string) =>
    text(name, label, { type: 'date', min: bounds.startdate, max: bounds.enddate })

  // Called only for a patient who is a spouse, and optional even then.
  const spouseAmount = () => html`<div>
    <small class="d-block mb-1">${t(spouseLabel)}</small>
    ${text('SpouseAmount', 'Annual amount', { isRequired: false, inputMode: 'decimal', typing: medicalAmount })}
  </div>`

  function hospital() {
    // Falls back to the days of the treatment: with 2024-03-01 to 2024-03-03 there and nothing
    // entered here, both fields show those days and the count is 3.
    const stay = daysOfStay(form.values)
    const days = daysInHospital(stay.FromDate, stay.ToDate)
    // The day to show is handed over apart from the form's own value, which may still be empty.
    // isRequired stands after the binding so that it wins.
    const stayed = (name: keyof typeof stay, label: string, min?: Day) =>
      field({
        label: t(label),
        type: 'date',
        min,
        ...form.bind(name, { shown: stay[name] }),
        isRequired: true,
      })
    // The value stays Yes or No in any language, and only the label is translated.
    const answers = ['Yes', 'No'].map(value => ({ value, label: t(value) }))
    return html`
      ${text('NameOfHospital', 'Name Of Hospital', { typing: validateName })}
      ${text('AddressOfHospital', 'Address of hospital', { typing: freeText(claimCode) })}
      ${choice('WhetherHospitalIsEmpanelled', 'Whether Hospital is Empanelled', answers)}
      ${stayed('FromDate', 'Hospitalization From')} ${stayed('ToDate', 'Hospitalization To', stay.FromDate)}
      ${days ? html`<p class="box justify-content-between" role="status">${t('Days')} <b>${days}</b></p>` : nothing}`
  }

  // A list that fails late is told in its own place, so that no other field moves.
  return html`
    ${
      lists.patients.error
        ? failedLine(lists.patients, t('Your family did not load'))
        : choice(
            'FamilyID',
            'Treatment Taken By',
            (lists.patients.value ?? []).map(({ familyId: value, name, relationship }) => ({
              value,
              label: name || t(relationship),
            })),
          )
    }
    ${
      patient
        ? html`<div class="box d-block py-2">
            ${facts({ Age: patient.age, 'Relation Ship': patient.relationship }, { missing: '–', isInPairs: true })}
          </div>`
        : nothing
    }
    ${isSpouse(patient) ? spouseAmount() : nothing}
    ${
      lists.master.error
        ? failedLine(lists.master, t('The illnesses did not load'))
        : choice(
            'NatureOfIllness',
            'Nature of lllness',
            illnesses.map(({ Id: value, Name: label }) => ({ value, label })),
            !!rules.illness,
          )
    }
    ${
      rules.hasCircles
        ? choice(
            'AwardStaffId',
            'Circle Name',
            circles.map(({ AwardStaffId: value, Name: label }) => ({ value, label })),
          )
        : nothing
    }
    <div class="row">
      <div class="col-6">${treated('TreatmentFromDate', 'Treatment From')}</div>
      <div class="col-6">${treated('TreatmentToDate', 'Treatment To')}</div>
    </div>
    ${text('NameOfDoctor', 'Name Of Doctor', { typing: doctorsName })}
    ${text('QualificationOfDoctor', 'Qualification Of Doctor', { typing: doctorsName })}
    ${lists.fields.show(() => (lists.hasHospital ? hospital() : html``), { loading: () => coming })}
    ${failedLine(lists.datedCircles, t('The amounts for these days did not load'))}`
}
