import type { Day } from '#base/days'
import { pause } from '#base/scope'
import { t } from '#base/translate'
import { somethingWrong } from '#server/errors'
import { requestIdOf, separatedEmployeeCode } from '../flow'
import { showAlertDialog } from '../parts'
import { limitFault, refusalText } from './dates'
import type { SeparationField } from './fields'
import type { SeparationForm } from './form'
import { type SeparationVerdict, validateAllDate, validateLastWorkingDay } from './forms.server'

const about = ({ flow }: SeparationForm) => ({
  employeeCode: separatedEmployeeCode(flow),
  notificationId: requestIdOf(flow),
})

/** Gives whether the date stands as it was picked, and those picked before it. */
async function settle(form: SeparationForm, { key, label }: SeparationField, day: Day) {
  const isGood = (await form.picking?.catch(() => false)) !== false
  // No field could take the focus that leaves this one once the request covers the page.
  await pause(0)
  if (!needsCheck(form, key, label, day)) {
    form.setDate(key, day)
    return isGood
  }
  const verdict = await validateAllDate({
    ...about(form),
    inputToBeValidated: [{ fieldName: key, dateValue: day }],
  })
  if (verdict.isValid) {
    form.setDate(key, day)
    return isGood
  }
  form.letGoPicked(key, day)
  const isRead = await showAlertDialog(refusalText(key, verdict))
  if (isRead && verdict.nextValidDate) form.setDate(key, verdict.nextValidDate)
  return false
}

/** The form itself says what is wrong with a date beyond its limits. */
const needsCheck = (form: SeparationForm, key: string, label: string, day: Day) =>
  day && form.kind.dateCheck && !limitFault(label, day, form.limits(key))

/** Takes a picked date once the server agrees, or the one that it offers instead. The user goes on meanwhile. */
export async function pickDate(form: SeparationForm, field: SeparationField, day: Day) {
  const { key, label } = field
  if (!form.picking && !needsCheck(form, key, label, day)) return form.setDate(key, day)
  const picking = settle(form, field, day)
  form.picking = picking
  form.pick(key, day)
  await picking.finally(() => {
    form.letGoPicked(key, day)
    if (form.picking === picking) form.picking = undefined
  })
}

async function passes({ isValid, message }: SeparationVerdict) {
  if (!isValid) await showAlertDialog(message || t(somethingWrong))
  return isValid
}

async function validateAllDates(form: SeparationForm) {
  const { sendsEmpty, isChanged } = form.kind.dateCheck ?? {}
  const inputToBeValidated = form.fields
    .filter(({ key, fieldType }) => fieldType === 'date' && (sendsEmpty || form.text(key)))
    .map(({ key, name }) => ({ fieldName: name, dateValue: form.text(key) }))
  return passes(await validateAllDate({ ...about(form), inputToBeValidated, isChanged }))
}

/** The checks before a submit, in turn; the first that fails is told. */
export async function validateSubmitDetails(form: SeparationForm) {
  // The press on the button may have ended the typing of a date.
  if ((await form.picking) === false) return false
  if (!form.entries.check() || !(await validateAllDates(form))) return false
  if (!form.kind.takesBack) return true
  const { lastWorkingDay = '' } = form.details.fieldData
  return passes(await validateLastWorkingDay(separatedEmployeeCode(form.flow), lastWorkingDay))
}
