/*
 * Supplies the bank's claim types with the two handlers that their form needs: one that answers
 * what the form shows, and one that checks a save. A type is plain data, and `bankTypes` wraps it
 * so that `describe` and `readSave` can read its optional settings when a request comes.
 * `describe` joins those settings with the claimant's balance, earlier claims and the shared
 * lists, while `readSave` goes through the vouchers and hands them on unchanged. A company whose
 * code is not AMBRA gets an empty list.
 */
import { dayOf, writeDay } from '#base/days'
import type { Company } from '#suite/company'
import { inPart } from '#suite/sent'
import { type Asking, refuse } from '#suite/suite'
import { amount } from '#ui/money'
import type { ClaimType } from '../catalogue'
import { vouchersOf } from '../saving'
import { balanceOf, claimantOf, countingClaims, yearOf } from '../store'
import { companyGstins, countries, products, services } from './lists'
import { refuseIfBarred } from './people'

export interface BankType extends ClaimType {
  /** Two common ones unless given. */
  disclaimers?: string[]
  /** The list by claim type unless given. */
  approverList?: 'position' | 'secondService'
  notes?: string
  /** Its sub-types come from the core web service. */
  isOlderForm?: boolean
  /** The names of the devices that it pays for. */
  services?: string[]
  /** What else its form is told. */
  subModuleData?: Record<string, unknown>
  /** What of that differs from person to person. */
  ofPerson?: (code: string) => object
}

const commonDisclaimers = [
  'I have spent this amount myself, and have not claimed it before.',
  'I will keep the original bills, and show them when the bank asks.',
]

/**
 * An approver who names an employee sees that claimant's balance and earlier claims; without both
 * `isApprover` and `employeeCode` the figures are those of the person who asks.
 */
function describe(type: BankType, { company, person, body }: Asking) {
  const { code } =
    body.isApprover && body.employeeCode ? claimantOf(company, person, body.employeeCode) : person
  const year = yearOf(company, body.year)
  const { eligible, left } = balanceOf(company, code, type, year)
  const earlier = countingClaims(company, code, type).sort((one, other) => other.created - one.created)
  // The id is the place in the list, from 0, so a line put in the middle renumbers those after it.
  const disclaimerList = (type.disclaimers ?? commonDisclaimers).map((disclaimernote, id) => ({
    id,
    disclaimernote,
  }))
  // The sub-types share the balance of their type. A daily limit of 3000 sets 'days', 'True', 3000
  // and 'Day' together, and no limit gives null, 'False', null and null.
  const subTypes = type.subTypes.map(({ id, name, dailyLimit, hasFuelConversion }) => ({
    claimSubTypeId: id,
    claimSubDesc: name,
    claimCode: type.code,
    claimFrequencyType: dailyLimit ? 'days' : null,
    isGetDailyEligibility: dailyLimit ? 'True' : 'False',
    financialYear: `${year}-${year + 1}`,
    amount: eligible.toNumber(),
    finalAmount: left.toNumber(),
    amountLimit: dailyLimit ?? null,
    amountLimitBasedOn: dailyLimit ? 'Day' : null,
    eligibilityDeduct: 1,
    isFuelConversion: hasFuelConversion ?? null,
    isApprovalListPositionWise: type.approverList === 'position' ? 1 : '0',
    isA012andA002ApproverList: type.approverList === 'secondService',
    disclaimerList,
  }))
  // The older form gets its disclaimers at the top level, since it has no sub-type rows to carry
  // them. In `subModuleData` the later spreads win, so a type can replace `notes`, and `ofPerson`
  // can replace both.
  return {
    ...(type.isOlderForm ? { claimSubType: null, disclaimerList } : { claimSubType: subTypes }),
    subModuleData: [
      {
        notes: type.notes ?? null,
        savedTransctnCnt: earlier.length,
        ...type.subModuleData,
        ...type.ofPerson?.(code),
      },
    ],
    services: services
      .filter(({ name }) => type.services?.includes(name))
      .map(({ id, name }) => ({ serviceId: id, serviceName: name })),
    products: type.services
      ? products.map(one => ({
          AccessoriesId: one.id,
          NameOfItem: one.name,
          ItemCategory: one.service,
          Priority: one.priority,
        }))
      : null,
    companyGstins,
    countries: countries.map(({ id, name }) => ({ countryId: id, countryName: name })),
    earlierClaims: earlier.map(({ vouchers, created }) => ({
      claimDate: writeDay(vouchers[0]?.ClaimDate, 'DD/MM/YYYY') || null,
      whenEntered: `${dayOf(created)}T10:30:00`,
      claimTypeName: type.name,
    })),
  }
}

/** The save of the form that claim codes shape: it has a request id, but no root id. */
function readSave(type: BankType, asking: Asking) {
  const vouchers = vouchersOf(asking)
  for (const { ClaimAmount, ClaimDate, RtId } of vouchers) {
    const claimed = amount(ClaimAmount)
    // An unreadable or negative amount is refused for any type. Zero passes for IpadReimbursement
    // alone.
    if (!claimed?.gt(0) && !(claimed?.eq(0) && type.code === 'IpadReimbursement'))
      refuse('Every voucher needs an amount.')
    // Only a key that is absent passes: null or an empty text is refused too.
    if (RtId !== undefined) refuse('The voucher root id is not valid.')
    refuseIfBarred(asking, ClaimDate)
  }
  return { vouchers }
}

/** Claim types that only the bank has. */
export const bankTypes = ({ code }: Company, types: BankType[]): BankType[] =>
  code === 'AMBRA'
    ? types.map(type => ({
        // `type` is spread last, so a type that brings its own `describe` or `readSave` keeps it.
        describe: asking => inPart(describe(type, asking)),
        readSave: asking => readSave(type, asking),
        ...type,
      }))
    : []
