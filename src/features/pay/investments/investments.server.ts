/*
 * Describes the requests for the declaration and its window, with the record each answer is read
 * into, and the sending of a finished declaration.
 */
import { optional, type Read, record } from '#server/read'
import { day } from '#server/readDates'
import type { Asked } from '#server/servers'
import { declaration } from './records'
import { askInvestments, sendInvestmentChange } from './service'

const timeout = 100_000

/**
 * What the caller asks for is spread last, so it can replace the timeout given here.
 */
export const getInvestmentDeclarationData = (asked?: Asked) =>
  askInvestments('getInvestmentDeclarationData', { apiflag: '1' }, declaration, { timeout, ...asked })

const date = day('DD/MM/YYYY')
const period = record({ FromDate: date, ToDate: date })
export type InvestmentPeriod = Read<typeof period>

export const getCheckPeriod = () =>
  askInvestments('getCheckPeriod', { apiflag: '1' }, optional(period), { timeout, quiet: true })

export const submitDeclarationAPICall = (gathered: object) =>
  sendInvestmentChange('submitDeclaration', gathered)
