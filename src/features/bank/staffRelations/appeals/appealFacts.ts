/*
 * Renders a request for reading: the appellant, the case, the grounds, what the offices did and
 * the decision. There is one renderer for each step name, and the one for the case takes its
 * details ready-made, so that whoever calls it does the fetching. The blocks for the appellant,
 * the case details and the tenure titles serve the editor as well, which keeps both views alike.
 */
import { html, nothing, t } from '#frame/view'
import { type Fetched, failedLine } from '#ui/states'
import { storedFileRow } from '../caseFile'
import { caseFacts, dateText, heading, inset, passage, personRow, statusLine } from '../caseParts'
import { decisionFields } from './appealRules'
import type { Appeal, Appellant, CaseDetails, Tenure } from './appeals.server'

// A request to read, step by step.

export const stepNames = ['Appellant', 'Case', 'Grounds'] as const
/**
 * Derived from the list, so a step added there must also get a renderer below before the code
 * compiles.
 */
export type AppealStep = (typeof stepNames)[number]

/**
 * Days of the request are written with dashes, as 24-12-2026, and days of the case with slashes,
 * as 29/07/2026.
 */
const appealDay = (day: string | number | undefined) => dateText(day, 'DD-MM-YYYY')
const caseDay = (day: string | undefined) => dateText(day, 'DD/MM/YYYY')

/**
 * The index counts from 0, so index 0 gives Tenure 1.
 */
export const tenureName = (index: number) => `${t('Tenure')} ${index + 1}`

export const appellantFacts = (appellant: Appellant) => html`
  ${personRow(appellant)}
  ${caseFacts({
    ...appellant.others,
    'Last promotion': dateText(appellant.dateOfLastProm, 'DD MMM YYYY'),
    'Personal e-mail': appellant.personalEmail.toLowerCase(),
  })}`

/**
 * The named days come after the other facts, so they win where a label occurs twice.
 */
const caseDetailFacts = (details: CaseDetails) =>
  inset(
    t('Details of the case'),
    caseFacts({
      ...details.others,
      'Created on': caseDay(details.createD_ON),
      'Charge sheet': caseDay(details.chargesheeT_DT),
      'Reply to the charge sheet': caseDay(details.dT_RP_CSO_SIL),
      'Penalty imposed': caseDay(details.dT_PENALITY),
      'Order received': caseDay(details.dT_RECEIPT),
    }),
  )

const tenureFacts = ({ scale, branch, fromDate, toDate }: Tenure, index: number) =>
  inset(
    tenureName(index),
    caseFacts({ Scale: scale, Branch: branch, From: appealDay(fromDate), To: appealDay(toDate) }),
  )

/** The case as the server knows it, wherever its number stands. */
export const caseBlock = (details: Fetched<CaseDetails | undefined>) =>
  details.error
    ? failedLine(details, t('The details of the case did not load'))
    : details.show(caseDetailFacts)

export const storedSteps = {
  Appellant: ({ empList, tenures }: Appeal) => html`
    ${appellantFacts(empList)} ${tenures.length ? heading('Tenures') : nothing} ${tenures.map(tenureFacts)}`,

  // The suspension dates show only for the answer Yes.
  Case: (appeal: Appeal, details: unknown) => html`
    ${caseFacts({ Kind: t(appeal.kind), Case: appeal.caseId })} ${details}
    ${caseFacts({
      Suspended: t(appeal.isSuspended),
      ...(appeal.isSuspended === 'Yes'
        ? {
            'Suspension date': appealDay(appeal.suspensionDate),
            'Revocation date': appealDay(appeal.revocationDate),
          }
        : {}),
    })}`,

  Grounds: ({ grounds, attachment }: Appeal) =>
    html`${passage(t('Grounds'), grounds)} ${storedFileRow(attachment)}`,
} satisfies Record<AppealStep, unknown>

/** What each office has done with the request. */
export const officeSteps = ({ officeSteps }: Appeal) => html`
  ${officeSteps.length ? heading('Action taken so far') : nothing}
  ${officeSteps.map(({ office, status, circle, remark, date }) =>
    inset(office || t('Office'), [
      statusLine(status),
      caseFacts({ Office: office, Date: appealDay(date), ...(circle ? { 'Diverted to': circle } : {}) }),
      remark ? passage(t('Remark'), remark) : nothing,
    ]),
  )}`

/**
 * The kind picks which fields of the request are read: a review has three dates, an appeal one.
 * Each label becomes a key of the facts, so labels within one decision must differ.
 */
export function decision(appeal: Appeal) {
  const { authority, rule, dates } = decisionFields(appeal.kind)
  return inset(
    t('Decision'),
    caseFacts({
      [rule.label]: appeal[rule.name],
      [authority.label]: appeal[authority.name],
      ...Object.fromEntries(dates.map(({ name, label }) => [label, appealDay(appeal[name])])),
    }),
  )
}
