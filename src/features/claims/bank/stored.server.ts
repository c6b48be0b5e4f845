/*
 * Reads a stored claim back into the vouchers that a form works with. `cellsOf` turns one field of
 * a row into form values, `voucher` merges these into one object, and `storedClaim` pairs the
 * vouchers with the claim's own data.
 */
import { asIs, dictionary, first, type Id, list, map, oneOf, record, text, yes } from '#server/read'
import { day } from '#server/readDates'
import { microService, quiet } from '#server/servers'
import { fileNameIn } from '#ui/documents'
import { amount } from '#ui/money'
import { decimals } from '../core/money'
import { claimStatus } from '../core/status'
import type { Voucher } from '../core/vouchers'
import { bankField } from './fields'

const storedFile = first(record({ fileName: text, blobPath: text }))

/**
 * Returns an object rather than a value because one field can fill two: `FilePath` also yields
 * `blobPath`. Amounts and dates that can't be read become empty text.
 */
function cellsOf(key: string, value: unknown): Voucher {
  if (key === 'FilePath') {
    const file = storedFile(value)
    // The name comes from the file's own name, else from the end of its path, else from the raw
    // value; "NA" stands for no file.
    const name = file?.fileName || fileNameIn(file?.blobPath ?? '') || text(value)
    return { FilePath: name || 'NA', blobPath: file?.blobPath }
  }
  if (key === 'IsVendorGstVerified') return { [key]: String(yes(value)) }
  if (key === 'BillAmount' || key === 'ClaimAmount')
    return { [key]: amount(value)?.toFixed(decimals()) ?? '' }
  return { [key]: bankField(key).kind === 'date' ? (day('DD/MM/YYYY')(value) ?? '') : text(value) }
}

/**
 * Where two fields yield the same key, the later one in the row wins.
 */
const voucher = map(
  dictionary(asIs),
  (row): Voucher => Object.assign({}, ...Object.entries(row).map(([key, value]) => cellsOf(key, value))),
)

const storedClaim = map(
  record({
    table1: list(voucher),
    table2: first(
      record({ ClaimTypeID: text, Year: oneOf('CY', 'LY'), Status: claimStatus, ApproverRemarks: text }),
    ),
  }),
  ({ table1, table2 }) => ({ vouchers: table1, claim: table2 }),
)

/** A stored claim, for its owner or an approver. A voucher's `blobPath` is the address of its bill. */
export const GetTransactionDataForVouchers = (claimID: Id) =>
  microService.get('GetTransactionDataForVouchers', { claimID }, storedClaim, quiet)
