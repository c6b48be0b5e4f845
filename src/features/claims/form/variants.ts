import type { Day } from '#base/days'
import { settings } from '#base/settings'
import { user } from '#base/user'
import type { PhotoChoice } from '#device/hardware'
import { getDeviceInformationOS } from '#device/information'
import type { Money } from '#ui/money'
import type { Typing } from '#ui/typing'
import type { BillUpload } from '../core/bills'
import type { ClaimInHand } from '../core/claimInHand'
import type { LookUp } from '../core/eligibility.server'
import type { ClaimField } from '../core/fields'
import {
  type ClaimPeriod,
  fieldConfiguration,
  GetEnableDateByClaimType,
  getCDViewPunchDetailsForDate,
  trfFieldConfiguration,
} from '../core/fields.server'
import { kindOf } from '../core/kinds'
import { travelLists } from '../core/masters'
import type { MasterSource } from '../core/masters.server'
import type { TypeAndSubType } from '../core/request'
import type { ClaimType, SubType } from '../core/types.server'
import { personalCar, type Voucher } from '../core/vouchers'
import type { ClaimYear } from '../core/year'
import { type Check, standardChecks } from './checks'
import {
  type ClaimRule,
  childsClaim,
  claimDateChanged,
  claimFollowsBill,
  claimProposed,
  distanceWithoutBill,
  gstTotal,
  mobileSubtraction,
  ratePerUnit,
  rateTimesDistance,
} from './rules'

/** What the form does at once about an entry, and what it tells the user. */
export interface Answer {
  values: Voucher
  notice?: { title: string; message: string }
}

/** What differs between the claim forms while a voucher is entered. */
export interface DraftVariant {
  masters: MasterSource
  /** Lists that are asked for also where they aren't shown. */
  alwaysListed?: string[]
  /** The sub-module under which the travel rules are asked for. */
  travelRules: 'Approver' | 'TRAVEL'
  /** The classes of a travel mode are not asked for. */
  skipsTravelClass?: boolean
  /** A child can be chosen only after the claim date. */
  childNeedsDate?: boolean
  /** Runs for a picked claim date; may give values that follow from it. */
  forDate?: (question: TypeAndSubType, date: Day) => Promise<Voucher | undefined>
  rules: ClaimRule[]
  /** Values that always follow from the entered ones, or from elsewhere; their fields are locked. */
  given?: (values: Voucher) => Voucher
  /** By the key of the field that the user changed; `chosen` is the name of a list's choice. */
  answers?: Record<string, (values: Voucher, chosen?: string) => Answer | undefined>
  /** The amounts that are rounded to whole rupees. */
  wholeRupees: string[]
  checks: Check[]
}

/** All that differs between the claim forms. */
export interface FormVariant extends DraftVariant {
  getFields: (question: TypeAndSubType, year: ClaimYear) => Promise<ClaimField[]>
  getPeriod: (question: TypeAndSubType, year: ClaimYear) => Promise<ClaimPeriod | undefined>
  /** Lists that narrow as one types. */
  searched?: string[]
  /** What a field lets in, where that isn't what its kind does. */
  typing?: Record<string, Typing>
  /** What a voucher claims with its extras, where that isn't its claim amount. */
  claimedTotal?: (voucher: Voucher) => Money | undefined
  /** Missing where a day's limit doesn't count. */
  dailyLimit?: {
    /** What becomes of a voucher beyond it. */
    beyond: (type: ClaimType | undefined, subType: SubType) => 'refused' | 'excess' | 'allowed'
    /** The excess is worked out in whole rupees. */
    isWhole?: boolean
    /** Given where the day's balance is shown while the voucher is entered. */
    lookUp?: LookUp
  }
  /** The type is no longer shown once there is a voucher. */
  hidesType?: boolean
  /** Whether further vouchers must have the first one's sub-type. */
  locksSubType: (type: ClaimType | undefined) => boolean
  /** A changed voucher keeps its stored values that have no field. */
  keepsUnshown?: boolean
  bill: BillUpload & {
    photo: PhotoChoice
    hasAlbum?: boolean
    isPhotoOnly?: boolean
    replaces?: boolean
  }
  /** What the card of an added voucher shows, where that isn't all. */
  cardKeys?: string[]
  /** The save names the first voucher's payment mode. */
  sendsPaymentType: boolean
  /** Of the message that a save was refused, where that isn't "Alert". */
  refusalTitle?: string
  /** What the save carries for an empty amount added, where that isn't "0". */
  blankAddition?: string
  /** The approvers' heading, and whether they are asked for by the claim's year. */
  approvers?: { title: string; sendsYear: boolean }
}

export const photo = { quality: 90, width: 720, height: 1280 }

/** A car that isn't the employee's own has a number of its own. */
export const otherCar = ({ CarNo }: Voucher): Answer | undefined =>
  CarNo === personalCar ? { values: { CarNo: '' } } : undefined

const firstGeneration: FormVariant = {
  getFields: fieldConfiguration,
  getPeriod: (question, Year) => GetEnableDateByClaimType({ ...question, Year }),
  masters: 'combined',
  travelRules: 'Approver',
  rules: [claimDateChanged, rateTimesDistance, gstTotal, claimProposed, childsClaim, distanceWithoutBill],
  answers: { CarType: otherCar },
  wholeRupees: [],
  checks: standardChecks,
  dailyLimit: {
    beyond(type, { claimFrequencyType }) {
      if (!type?.claimVoilation) return 'refused'
      return claimFrequencyType === 'days' ? 'excess' : 'allowed'
    },
    lookUp: { none: '' },
  },
  locksSubType: () => false,
  bill: { photo, replaces: true },
  sendsPaymentType: true,
}

/** One company has its car claims filed under one sub-type each. */
export const locksCarSubType = (type: ClaimType | undefined, company = user?.company_name ?? '') =>
  /^quentabank(qa)?$/i.test(company) && /^car (fuel|maintenance)$/i.test(type?.claimDesc ?? '')

const secondGeneration = (): FormVariant => ({
  ...firstGeneration,
  masters: [...travelLists, 'PaymentId'],
  forDate: (question, date) => getCDViewPunchDetailsForDate(question, date).then(() => undefined),
  rules: [
    rateTimesDistance,
    claimFollowsBill,
    mobileSubtraction,
    gstTotal,
    claimProposed,
    childsClaim,
    distanceWithoutBill,
    ratePerUnit,
  ],
  wholeRupees: ['BillAmount', 'OtherAmountSubs'],
  dailyLimit: {
    beyond: (_, { claimVoilationApplicable }) => (claimVoilationApplicable ? 'excess' : 'refused'),
    isWhole: true,
    lookUp: { none: '' },
  },
  locksSubType: locksCarSubType,
  bill: { photo, hasToken: true, hasAlbum: getDeviceInformationOS() === 'iOS' },
})

/** The standard form of the generation in force. */
export function formVariant({ type }: ClaimInHand): FormVariant {
  const standard = settings.isSelvaneCustomer ? secondGeneration() : firstGeneration
  if (type?.subModuleCode !== 'TRF') return standard
  const getAll: FormVariant['getFields'] = (question, Year) => trfFieldConfiguration(question, { Year })
  return {
    ...standard,
    getFields: kindOf(type) === 'travelExpense' ? getAll : standard.getFields,
    dailyLimit: undefined,
  }
}
