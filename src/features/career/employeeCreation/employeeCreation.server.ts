/*
 * Asks the portal for a staged employee: the tabs and approvers, the fields and values of one tab,
 * and the salary. Calls go through `ask`, which adds the path and leaves it to `portal` to spot a
 * refusal by its missing `Table`. The replies name their parts `Table` and `Table1`, which the
 * readers turn into telling names.
 */
import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { user } from '#base/user'
import type { Query } from '#server/addresses'
import {
  asIs,
  dictionary,
  json,
  list,
  messageOf,
  named,
  oneOf,
  type Read,
  type Reader,
  record,
  rowsWith,
  text,
} from '#server/read'
import { type Asked, otherService, quiet } from '#server/servers'
import { amount } from '#ui/money'

/** The portal has no code for a refusal: it comes without a table. */
const refusal: Reader<string | undefined> = reply =>
  record({ Table: asIs })(reply).Table === undefined ? messageOf(reply) : undefined

const portal = otherService('_baseurl', undefined, refusal)

const ask = <Key extends string, T, Wanted>(
  key: Key,
  query: Query,
  reader: Reader<T, Wanted>,
  asked?: Asked,
) => portal(`employeeCreation/${key}`, { query }, reader, asked)

/**
 * Built anew for each call, so it carries the identity of that moment. Without a sign-up id an
 * empty text is sent.
 */
const about = (ECStagingId: string) => ({
  SignUpID: user?.signUpID ?? '',
  SubscriptionName: getCompanyCode(),
  ECStagingId,
  LoggedInEmpCode: getEmployeeCode(),
})

const tab = record({ TabID: text, TabCode: text, TabName: text })
export type NewEmployeeTab = Read<typeof tab>

const approver = record({ FirstName: text, LastName: text, EmployeePhoto: text, ApproverEmpcode: text })
export type NewEmployeeApprover = Read<typeof approver>

export const getStagingTabs = (stagingId: string) =>
  ask(
    'StagingTabsMobile',
    about(stagingId),
    record({
      tabs: named('Table', json(rowsWith('TabID', tab))),
      approvers: named('Table1', json(list(approver))),
    }),
    quiet,
  )

/** Any other kind of field shows its value as a text. */
const field = record({
  FieldKey: text,
  FieldName: text,
  ControlType: oneOf('CheckBox', 'Date', 'Radio', 'Password'),
})
export type NewEmployeeField = Read<typeof field>

/**
 * `fields` says what to show and `rows` holds the values under keys that aren't known beforehand,
 * hence the dictionary. The two meet through `FieldKey`, which the page and the view look up in
 * the result of `tabValues`.
 */
const tabDetails = record({
  fields: named('Table', json(rowsWith('FieldKey', field))),
  rows: named('Table1', json(list(dictionary(asIs)))),
})
export type TabDetails = Read<typeof tabDetails>

export const showECDetails = (ECStagingId: string, { TabID, TabCode }: NewEmployeeTab) =>
  ask(
    'FieldDetailsMobile',
    {
      TransType: 'GetFieldConfigurationMobile',
      TokenValue: getCompanyCode(),
      SignUpID: user?.signUpID ?? '',
      Role: 'Setup Role',
      ECStagingId,
      LoggedInEmpCode: getEmployeeCode(),
      TabID,
      TabCode,
    },
    tabDetails,
    quiet,
  )

const salary = record({
  Table: json(rowsWith('Component', record({ Component: text, Monthly: amount, Yearly: amount }))),
})
export type Salary = Read<typeof salary>

/**
 * Unlike the calls for the tabs, this one isn't `quiet`: it answers a click, and no `Fetched`
 * stands behind it to show a failure.
 */
export const getSalaryBreakup = (stagingId: string) => ask('ShowSalaryBreakup', about(stagingId), salary)
