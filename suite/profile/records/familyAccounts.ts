/*
 * Describes the bank accounts of a family member and converts the other banks between two shapes:
 * a list of accounts, as the app sends and gets them, and numbered fields such as BankName1 in the
 * member's flat record. readBanks goes from list to record and banksOf goes back, both over the
 * same places.
 */
import type { OtherBank } from '#features/profile/records/family/family.server'
import type { Company } from '#suite/company'
import { refuse } from '#suite/suite'
import { field, mandatory, type Values } from '../configuration'
import { entriesOf, idOf } from '../masters'

// The bank accounts of family members, which only the bank asks for.

export const accountFields = [
  field.list('AccountInOrg', 'Has an account with us'),
  field.list('AccountInOtherBank', 'Has an account in another bank'),
  mandatory(field.text('CIFNumber', 'CIF number', 'Min(9),Max(11),numeric')),
]

/** Those of one account in another bank. */
export const bankFields = [
  field.list('BankName', 'Bank'),
  field.text('AccountNumber', 'Account number', 'Min(9),Max(18),numeric'),
  field.text('IFSC', 'IFSC', 'Max(11),regex^[A-Z]{4}0[A-Z0-9]{6}$'),
].map(mandatory)

const places = [1, 2, 3]

/** A member's record has a place for each of three accounts. */
export const storedBankFields = places.flatMap(place =>
  bankFields.map(({ fieldCode, fieldName }) => field.text(`${fieldCode}${place}`, `${fieldName} ${place}`)),
)

export const banksOf = (company: Company, values: Values) =>
  places
    .filter(place => values[`BankName${place}`])
    .map(place => ({
      bankname: idOf(company, 'BankName', values[`BankName${place}`]),
      accountnumber: values[`AccountNumber${place}`],
      ifsc: values[`IFSC${place}`],
    }))

/**
 * Returns all nine fields whatever is sent: with one account, places 2 and 3 become null, which
 * wipes what stood there before.
 */
export function readBanks(company: Company, sent: OtherBank[]): Values {
  if (sent.length > places.length) refuse('A member can have three other banks at most.')
  const pairs = places.flatMap(place => {
    const one = sent[place - 1]
    const bank = entriesOf(company, 'BankName').find(({ id }) => id === one?.bankId)
    // A bank id that is not in the BankName list leaves `bank` undefined and is refused here too.
    if (one && !(bank && one.accountNumber && one.ifsc)) refuse('An account in another bank is not complete.')
    return [
      [`BankName${place}`, bank?.description ?? null],
      [`AccountNumber${place}`, one?.accountNumber ?? null],
      [`IFSC${place}`, one?.ifsc ?? null],
    ]
  })
  return Object.fromEntries(pairs)
}
