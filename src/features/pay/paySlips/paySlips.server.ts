/*
 * Asks the core service for slip lines, pay runs and the addresses of slip documents, and turns
 * the replies into typed values. Monthly slips and pay runs share one reader for their lines, so
 * the same code can draw both.
 */
import { getCompanyCode, loginFields } from '#base/identity'
import { coreReply, inside, list, map, named, record, rowsWith, text, unread } from '#server/read'
import { coreService, orNone } from '#server/servers'
import { amount } from '#ui/money'

/** The server knows the user by the login; "null" is a text. */
const ownRecord = {
  MyTeam: 'N',
  MyTeamCode: null,
  EmployeeCode: 'null',
  Module: 'EmployeeGeneralInfo',
  Method: 'TimeStampDifference',
  Program: '',
}

const orNil = map(text, said => said || 'Nil')
const line = record({ name: named('PAYHEADDESC', orNil), type: named('PayHeadType', text), amount })
const lines = inside('Table1', list(line))

export const getPaySlipLines = ({ year, month }: { year: string; month: string }, signal: AbortSignal) =>
  coreService.post('payslip_details', { FinYear: year, FinMonth: month, ...loginFields() }, lines, {
    ...orNone,
    signal,
  })

/**
 * A reply with a Code other than 1 gives an empty address, whatever its Table1 holds.
 */
const address = map(coreReply({ Table1: text }), ({ Code, Table1 }) => (Code === 1 ? Table1 : ''))

export function downloadPayslip(FinYear: string, FinMonth: string) {
  const company = getCompanyCode()
  // The company code goes out twice, as TokenValue and as SubscriptionName. A test compares this
  // request as JSON text, so the order of the keys counts there.
  const request = { FinYear, TokenValue: company, FinMonth, SubscriptionName: company, CombinationID: '0' }
  return coreService.post('downloadPayslip', request, address, { anyCode: true })
}

export function getCumulativePayslip(FinYear: string) {
  // Taking ownRecord apart lets FinYear and CombinationID stand between its fields; Module, Method
  // and Program follow through the spread.
  const { MyTeam, MyTeamCode, EmployeeCode, ...method } = ownRecord
  const request = {
    MyTeam,
    MyTeamCode,
    FinYear,
    EmployeeCode,
    CombinationID: '0',
    ...method,
    TransType: 'CUMULATIVE',
  }
  return coreService.post('get_cumulative_payslip', request, address, { anyCode: true })
}

export const checkPayRollIntegration = () =>
  coreService.post('aus_check_payroll_integration', loginFields(), unread, { quiet: true, anyCode: true })

/**
 * The value is what the choice list hands back and what getPayRunLines sends as PayRunId.
 */
const payRun = record({ value: named('ID', text), label: named(['Description', 'ID'], text) })
const payRuns = inside('Table1', rowsWith('value', payRun))

export const getPayRuns = () =>
  coreService.post('aus_get_payruns_xero', loginFields(), payRuns, { quiet: true, anyCode: true })

/**
 * ownRecord is spread after loginFields, so its entries win where both have the same key.
 */
export const getPayRunLines = (PayRunId: string, signal: AbortSignal) =>
  coreService.post(
    'aus_get_payslip_details_xero',
    { ...loginFields(), ...ownRecord, TransType: '', PayRunId },
    lines,
    { ...orNone, signal },
  )
