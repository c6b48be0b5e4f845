/*
 * Describes the simulator's replies as readers and derives the exported types from them, so that a
 * reader and its type change together. One call fetches the figures, the next sends them as one
 * XML text and gets both regimes back, and the last submits the regime that was chosen.
 * `Simulator` fetches and submits; calculating is left to the pages around it.
 */
import {
  list,
  map,
  named,
  oneOf,
  optional,
  type Read,
  record,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { harmless, microService, type quiet } from '#server/servers'
import { amount } from '#ui/money'

const regime = oneOf('Old', 'New')

/**
 * `NonNullable` takes out the missing value that a reply may have: what is submitted must be 'Old'
 * or 'New'.
 */
export type Regime = NonNullable<Read<typeof regime>>

const attribute = record({
  name: named('attributeTypeDescription', text),
  value: named('attributeTypeUnitDescription', text),
})

/** A figure can be changed unless the server says otherwise. */
const isEditable = map(optional(yes), is => is ?? true)

const simulation = record({
  attributes: rowsWith('name', attribute),
  fields: rowsWith('controlId', record({ controlId: text, label: text, value: text, isEditable })),
  selfDeclarationContent: list(text),
  historyData: rowsWith('regime', record({ regime, submittedOn: day('DD/MM/YYYY') })),
  presentRegime: regime,
})

export type Simulation = Read<typeof simulation>

export const getTaxSimulator = () =>
  microService.get('getTaxSimulator', undefined, simulation, { quiet: true, timeout: 90_000 })

const computation = record({
  grossSalary: amount,
  exemptions: amount,
  taxableIncome: amount,
  incomeTax: amount,
  cess: amount,
  totalTax: amount,
})

const comparison = record({ oldRegime: computation, newRegime: computation })

export type Comparison = Read<typeof comparison>

export const calculatTax = (XmlVariable: string, asked?: typeof quiet) =>
  microService.post('calculatTax', { XmlVariable }, comparison, asked)

export const submitTaxRegime = (regime: Regime) =>
  microService.post('submitTaxRegime', { regime }, unread, harmless)
