/*
 * Reads the branch that pays the user's pension, along with its manager, who approves new
 * pictures. The answer arrives as encrypted text with a `syncVal`. It is deciphered, parsed as
 * JSON, checked to be a record, and only then read by the `payingBranch` reader.
 */
import { getEmployeeCode } from '#base/identity'
import { decryptData } from '#server/crypto'
import { refused } from '#server/errors'
import { first, isRecord, optional, type Read, record, text, yes } from '#server/read'
import { day } from '#server/readDates'
import { quiet } from '#server/servers'
import { fetchFailed, pensionerService } from './pensionerService'

export const branchManager = first(
  record({ employeeCode: text, salutation: text, name: text, employeePhoto: text }),
)
export type BranchManager = NonNullable<Read<typeof branchManager>>

const payingBranch = record({
  canUpdateProfilePic: optional(yes),
  pensionPayingBranch: record({
    /** What such a unit is called: "Branch". */
    attributeDescription: text,
    attributeUnitCode: text,
    attributeUnitDescription: text,
  }),
  branchManager,
  /** None for somebody who draws no pension. */
  empDetail: first(record({ dateOfRetirement: day('DD/MM/YYYY') })),
})
export type PayingBranch = Read<typeof payingBranch>

/**
 * Gives undefined when the text can't be deciphered or isn't JSON. An empty result becomes an
 * empty string, on which `JSON.parse` throws, so it ends in the same `catch`.
 */
function deciphered({ encryptedText, syncVal }: { encryptedText: string; syncVal: string }): unknown {
  try {
    return JSON.parse(decryptData(encryptedText, syncVal) || '')
  } catch {
    return undefined
  }
}

export async function getPayingBranchDetails() {
  const sealed = await pensionerService.get(
    'getPensionPayingBranchDetail',
    { EmployeeCode: getEmployeeCode() },
    record({ encryptedText: text, syncVal: text }),
    quiet,
  )
  const opened = deciphered(sealed)
  // JSON that is not a record is refused like text that could not be opened, so callers meet one
  // kind of error for both.
  if (!isRecord(opened)) throw refused(fetchFailed)
  return payingBranch(opened)
}

/** "Shivajinagar (00412)"; empty where the branch has no name. */
export const branchName = (name: string, code: string) => (name && code ? `${name} (${code})` : name)
