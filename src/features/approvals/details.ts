import { type ApprovalRecord, isOneOf } from './record'

export type Told = Record<string, string | undefined>

/** What opens for the requests of a kind. */
export interface RequestDetails {
  /** The codes that a request must have, in small letters; one that is left out fits all. */
  module: string
  subModule?: string
  /** Whether it opens for this request, where that isn't always so. */
  fits?: (record: ApprovalRecord) => boolean
  /** What opens is the user's own form, which is yet to be filled in: there is nothing to decide on. */
  isOwnForm?: true
  /**
   * Reads all that is decided on, each value clear without its label: the card and the question for several show it. Left
   * out, or where it gives nothing, the request is decided in its details.
   */
  told?: (record: ApprovalRecord) => Promise<Told | undefined>
  /** Reads what the screen needs, then shows it: `record => showPopup('leaveApproval', { requestModel: record })`. */
  open: (record: ApprovalRecord, requestFrom?: 'transactionHistory') => unknown
  /** Whoever asked reads the same there: `open` hands on where the request comes from. */
  isForBoth?: true
}

/** Any feature may have a file `<name>.details.ts`, whose default export is a list of such rows. */
const files = import.meta.glob<{ default: RequestDetails[] }>('../**/*.details.ts', { eager: true })

const precision = ({ subModule, fits }: RequestDetails) => Number(!!fits) + 2 * Number(!!subModule)

const rows = Object.values(files)
  .flatMap(file => file.default)
  .sort((one, other) => precision(other) - precision(one))

const rowOf = (record: ApprovalRecord) =>
  rows.find(
    ({ module, subModule, fits }) =>
      isOneOf(record.moduleCode, module) &&
      (!subModule || isOneOf(record.subModuleCode, subModule)) &&
      (!fits || fits(record)),
  )

/** How the details of a request are opened; undefined where the feature that shows them doesn't stand. */
export const openerOf = (record: ApprovalRecord) => rowOf(record)?.open

/** The same for whoever asked; undefined where they have a screen of their own. */
export function ownOpenerOf(record: ApprovalRecord) {
  const row = rowOf(record)
  return row?.isForBoth && row.open
}

export const tellerOf = (record: ApprovalRecord) => rowOf(record)?.told

export const isOwnForm = (record: ApprovalRecord) => !!rowOf(record)?.isOwnForm
