import { type ApprovalRecord, isOneOf } from './record'

/** What opens for the requests of a kind. */
export interface RequestDetails {
  /** The codes that a request must have, in small letters; one that is left out fits all. */
  module: string
  subModule?: string
  claimCode?: string
  /** Reads what the screen needs, then shows it: `record => showPopup('leaveApproval', { requestModel: record })`. */
  open: (record: ApprovalRecord) => unknown
}

/** Any feature may have a file `<name>.details.ts`, whose default export is a list of such rows. */
const files = import.meta.glob<{ default: RequestDetails[] }>('../**/*.details.ts', { eager: true })

const precision = ({ subModule, claimCode }: RequestDetails) => Number(!!subModule) + 2 * Number(!!claimCode)

const rows = Object.values(files)
  .flatMap(file => file.default)
  .sort((one, other) => precision(other) - precision(one))

/** How the details of a request are opened; undefined where the feature that shows them doesn't stand. */
export const detailsOf = ({ moduleCode, subModuleCode, claimCode }: ApprovalRecord) =>
  rows.find(
    row =>
      isOneOf(moduleCode, row.module) &&
      (!row.subModule || isOneOf(subModuleCode, row.subModule)) &&
      (!row.claimCode || isOneOf(claimCode, row.claimCode)),
  )?.open
