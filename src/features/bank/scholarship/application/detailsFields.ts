/*
 * Lays out the details form from a `DetailsStep`: account, course, last year's result and amounts.
 * What the user enters goes into the raw form values, while what is on offer and the total come
 * from the settled ones. Some fields also clear others that no longer fit, or start the step's
 * lookups. Placeholder rows stand in while the step is loading, and a list that failed gets a line
 * near the field that needs it.
 */
import { html, t } from '#frame/view'
import { select } from '#ui/choices'
import { faultText, field } from '#ui/field'
import { getAmountInrFraction, money } from '#ui/money'
import { numeric } from '#ui/numeric'
import { failedLine, loadingRows } from '#ui/states'
import { digits } from '#ui/typing'
import { durationName, requestTypeName } from '../requests/statuses'
import type { TransactionType } from './application.server'
import { amountName, applicationTotal, instituteTyping, offersOf, percentageTyping } from './details'
import type { DetailsStep } from './detailsStep'

const choicesOf = (
  entries: TransactionType[] = [],
  shown: 'tranTypeCode' | 'tranTypeDescription' = 'tranTypeDescription',
) => entries.map(entry => ({ value: entry.tranTypeId, label: entry[shown] }))

/**
 * `lookUpAccount` is taken off the step here, as `checkEligibility` is further down. That works
 * because both are arrow functions, which keep their `this`; as ordinary methods they would lose
 * it.
 */
const accountFields = ({ form, lookUpAccount }: DetailsStep) => html`
  ${select({
    label: t('Request type'),
    empty: t('Select'),
    choices: [1, 2].map(value => ({ value, label: t(requestTypeName(value)) })),
    ...form.bind('requestType'),
  })}
  ${field({ label: t('Name of the child'), autocapitalize: 'words', ...form.bind('nameOfChild') })}
  ${field({
    label: t("Child's account number"),
    inputMode: 'numeric',
    typing: digits,
    ...form.bind('accountNumber', lookUpAccount),
  })}
  ${field({ label: t('Branch code'), inputMode: 'numeric', typing: digits, isDisabled: form.values.isBranchLocked, note: t('Comes with the account number'), ...form.bind('branchCode') })}`

/**
 * Duration and qualification put the settled `value` after the spread of `bind`, so that it wins
 * over the raw one. A list's only entry then shows as chosen though nobody picked it, and its
 * select is disabled. Changing the course clears both, as they belonged to the previous course.
 */
function courseFields({ form, values, lists, courses, prevCourses }: DetailsStep) {
  const { durations, qualifications, onlyQualification } = offersOf(values.course, lists)
  const empty = t('Select')
  return html`
    ${field({ label: t('School or college'), typing: instituteTyping, ...form.bind('instituteName') })}
    ${select({
      label: t('Presently studying in'),
      empty,
      choices: choicesOf(lists.coursesList),
      isDisabled: !lists.coursesList?.length,
      ...form.bind('course', () => form.set({ duration: '', qualification: '' })),
    })}
    ${failedLine(courses, t('The courses did not load'))}
    ${select({
      label: t('Course duration'),
      empty,
      choices: durations.map(value => ({ value, label: durationName(value) })),
      isDisabled: durations.length < 2,
      ...form.bind('duration'),
      value: values.duration,
    })}
    ${select({
      label: t('Previous qualification'),
      empty,
      choices: choicesOf(qualifications),
      isDisabled: !qualifications.length || !!onlyQualification,
      ...form.bind('qualification'),
      value: values.qualification,
    })}
    ${failedLine(prevCourses, t('The qualifications did not load'))}`
}

function markFields({ form, lists, grades, checkEligibility }: DetailsStep) {
  // Grade and percentage exclude each other, so choosing one clears the other. Going back to no
  // grade leaves the percentage alone.
  const gradeChosen = (grade: string) => {
    if (grade) form.set({ percentage: '' })
    return checkEligibility()
  }
  // A point left at the end is dropped, so "85." becomes "85" before the marks are asked about.
  const percentageLeft = (typed: string) => {
    if (/\d\.$/.test(typed)) form.set({ percentage: typed.slice(0, -1) })
    return checkEligibility()
  }
  return html`
    <h2 class="mt-2">${t("Last year's result")}</h2>
    ${select({
      label: t('Grade'),
      empty: t('Select'),
      choices: choicesOf(lists.grades, 'tranTypeCode'),
      isDisabled: !lists.grades?.length,
      ...form.bind('grade', gradeChosen),
    })}
    ${failedLine(grades, t('The grades did not load'))}
    ${field({
      label: t('Or percentage'),
      inputMode: 'decimal',
      typing: percentageTyping,
      ...form.bind('percentage', () => form.set({ grade: '' })),
      onChange: percentageLeft,
    })}`
}

function amountFields({ form, values, lists, limits, payElements }: DetailsStep) {
  const { course, claimable } = offersOf(values.course, lists)
  // The order of these checks matters: each message holds only if the earlier cases are ruled out.
  if (!course) return html`<p class="box py-2">${t('Choose the course to see what can be claimed.')}</p>`
  // While limits are loaded again with earlier ones at hand, the fields stay in place.
  if (limits.isLoading && !limits.value) return loadingRows(1)
  // Comes before the check for an empty list, because a failed load also leaves nothing to claim
  // and would read as a course without any claims.
  const failed = [limits, payElements].find(({ error }) => error)
  if (failed) return failedLine(failed, t('What can be claimed did not load'))
  if (!claimable.length) return html`<p class="box py-2">${t('Nothing can be claimed for this course.')}</p>`
  // The amounts sit in a nested record, so these fields are wired by hand instead of with `bind`.
  // Each input copies the raw amounts and not the settled ones, which keeps what was typed for
  // elements that are not on offer now.
  return html`
    ${claimable.map(({ tranTypeId, tranTypeDescription, maxAmt }) =>
      field({
        id: amountName(tranTypeId),
        label: tranTypeDescription || t('Amount'),
        note: maxAmt && `${t('Up to')} ${money(maxAmt)}`,
        inputMode: 'decimal',
        typing: numeric(),
        value: values.amounts[tranTypeId],
        error: form.error(amountName(tranTypeId)),
        onInput: typed => form.set({ amounts: { ...form.values.amounts, [tranTypeId]: typed } }),
      }),
    )}
    <p class="box justify-content-between">${t('Total')} <b>${getAmountInrFraction(applicationTotal(values))}</b></p>`
}

/**
 * The fault under `amounts` is about claiming nothing at all; a fault in a single amount shows at
 * its own field.
 */
export const detailsFields = (step: DetailsStep) =>
  step.isLoading
    ? loadingRows()
    : html`
        ${failedLine(step.calendar, t('The scholarship years did not load'))}
        ${accountFields(step)} ${courseFields(step)} ${markFields(step)}
        <h2 class="mt-2">${t('Amounts')}</h2>
        ${amountFields(step)} ${faultText(step.form.error('amounts'))}`
