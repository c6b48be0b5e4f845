/*
 * Gives the form rules for marital status and vehicle details, each turning the current answers
 * into what to hide, demand, reject or hint at, by field code.
 */
import type { ProfileAnswers, ProfileRule } from '../form/answers'
import { type FieldConfig, isSame } from '../form/fields'

const datesOfStatus = new Map([
  ['married', ['DateofMarriage']],
  ['divorced', ['DivorceDate']],
  ['single', []],
])

/** A status that says nothing of the two dates leaves them as the stored status has them, and demands neither. */
export const updateMaritalStatus: ProfileRule = answers => {
  const statuses = [answers.text('MaritalStatusID'), answers.stored('MaritalStatusID')]
  const [chosen, stored] = statuses.map(status => datesOfStatus.get(status.trim().toLowerCase()))
  // With 'Married' stored and an unlisted 'Widow' chosen, the marriage date stays visible but
  // optional and the divorce date stays hidden. 'Single' has an empty list, which hides both.
  const shown = chosen ?? stored
  const dateRule = (code: string) => ({
    isHidden: !!shown && !shown.includes(code),
    isOptional: !chosen && !!answers.field('MaritalStatusID'),
  })
  return { DateofMarriage: dateRule('DateofMarriage'), DivorceDate: dateRule('DivorceDate') }
}

export const isVehicleSection = (fields: FieldConfig[]) =>
  fields.some(({ fieldCode }) => isSame(fieldCode, 'VehicletypeId'))

const hasVehicle = (answers: ProfileAnswers) =>
  isVehicleSection(answers.fields) && !isSame(answers.text('VehicletypeId'), 'No Vehicle')

const onReimbusmentTooltip =
  "Choose 'Certificate' if you are claiming fixed amount. Choose 'Declaration' if you are claiming on litre basis."

function registrationFault(answers: ProfileAnswers) {
  const { length } = answers.value('RegistrationNumber')
  // Without a vehicle the number may be empty, but one that is typed is still measured: 6
  // characters are too few, 7 to 12 pass, 13 are too many.
  if (!length && !hasVehicle(answers)) return false
  return length < 7 ? 'Minimum length:07' : length > 12 && 'Maximum length:12'
}

export const vehicleRule: ProfileRule = answers => {
  if (!isVehicleSection(answers.fields)) return {}
  // The pattern accepts both 'reimbursement' and 'reimbusment' within a field code.
  const reimbursements = answers.fields.filter(({ fieldCode }) => /reimbur?se?ment/i.test(fieldCode))
  return {
    RegistrationNumber: { fault: registrationFault(answers) },
    ...Object.fromEntries(reimbursements.map(({ fieldCode }) => [fieldCode, { hint: onReimbusmentTooltip }])),
  }
}

export const vehicleConfirmation = (answers: ProfileAnswers) =>
  hasVehicle(answers) && 'I confirm that I use this vehicle and that its details are correct.'
