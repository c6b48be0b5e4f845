/*
 * Builds the settings of a category's claim form from layers of plain objects: `ctc` spreads
 * `nctcFirst`, and both CTC generations spread `ctc`. `categoryVariant` picks one of the four by
 * category and customer setting, then adds the parts that depend on the claim itself.
 * `isFiledInOwnForm` works from the other end and tells from a stored claim's amounts how it was
 * totalled.
 */
import { settings } from '#base/settings'
import { getDeviceInformationOS } from '#device/information'
import type { ClaimInHand } from '../core/claimInHand'
import { GetEnableDateByClaimType, getCDViewPunchDetailsForDate } from '../core/fields.server'
import { travelLists } from '../core/masters'
import { categories } from '../core/types.server'
import { vouchersTotal } from '../core/vouchers'
import { rowChecks } from '../form/checks'
import { type FormVariant, formVariant, locksCarSubType, photo } from '../form/variants'
import { amountRules, checkFuelUnits, claimedTotal, onCarTypeChange } from './amounts'
import { getPunchDetailsForDate } from './category.server'
import { checkClaimDateAndBillMonth, configDateValid, configDateValidation, lockedBillMonth } from './dates'

/** The fields are asked for as in the standard form. */
type Row = Omit<FormVariant, 'getFields'>

const bill = { photo, folder: 'ClaimManagementSystem/tempfiles' }

const dailyLimit: NonNullable<FormVariant['dailyLimit']> = {
  beyond: type => (type?.claimVoilation ? 'excess' : 'refused'),
}

const nctcFirst: Row = {
  getPeriod: ({ ClaimTypeID }) => GetEnableDateByClaimType({ ClaimTypeID }),
  masters: [...travelLists, 'AssetType'],
  travelRules: 'TRAVEL',
  rules: amountRules,
  answers: { CarType: onCarTypeChange },
  typing: { AppliedUnits: checkFuelUnits },
  claimedTotal,
  wholeRupees: ['BillAmount', 'OtherAmountSubs'],
  checks: rowChecks,
  dailyLimit,
  locksSubType: () => true,
  bill: { ...bill, isPhotoOnly: true },
  sendsPaymentType: false,
  refusalTitle: 'Alert!',
  approvers: { title: 'Approval Hierarchy', sendsYear: true },
}

/**
 * A function rather than a constant, so the platform is asked when a form is built and not when
 * the module loads.
 */
const nctcSecond = (): Row => ({
  ...nctcFirst,
  searched: getDeviceInformationOS() === 'Android' ? ['FromPlace', 'ToPlace'] : [],
})

const ctc = (): Row => ({
  ...nctcFirst,
  dailyLimit: { ...dailyLimit, lookUp: { none: null } },
  locksSubType: locksCarSubType,
  bill: { ...bill, hasAlbum: getDeviceInformationOS() === 'iOS' },
})

/**
 * A spread replaces whole keys and doesn't merge them. That is why `answers` names
 * `onCarTypeChange` again and `checks` repeats `rowChecks`: left out, they would be lost here.
 */
const ctcFirst = (): Row => ({
  ...ctc(),
  getPeriod: (question, Year) => GetEnableDateByClaimType({ ...question, Year }),
  masters: 'combined',
  // Waits for the request but drops its answer, so a picked date fills in no fields in this
  // generation.
  forDate: (question, date) => getCDViewPunchDetailsForDate(question, date).then(() => undefined),
  rules: [checkClaimDateAndBillMonth, ...amountRules],
  answers: { CarType: onCarTypeChange, ConfigDate: configDateValidation },
  checks: [...rowChecks, configDateValid],
})

const ctcSecond = (): Row => ({
  ...ctc(),
  async forDate(_, date) {
    const punches = await getPunchDetailsForDate(date)
    // Without punches the falsy answer is passed on and no times are given. With only one punch
    // recorded, the other time becomes blank.
    return punches && { ArrivalTime: punches.InTime ?? '', DepartureTime: punches.OutTime ?? '' }
  },
  rules: [lockedBillMonth, ...amountRules],
  bill: { ...ctc().bill, hasToken: true },
  blankAddition: '',
})

/**
 * Whether a stored claim was filed in its category's own form, which counts the extras in, or in the standard one. Nothing
 * where its amount doesn't tell.
 */
export function isFiledInOwnForm({ filedFor, vouchers, total }: ClaimInHand) {
  // The filed amount decides by which total it lies closer to. With 500 plain and 650 with extras,
  // a claim filed for 650 compares 0 < 150 and gives true; one filed for 500 compares 150 < 0 and
  // gives false. Without extras both totals agree, so nothing can be told.
  const withExtras = vouchersTotal(vouchers, claimedTotal)
  if (!filedFor || withExtras.eq(total)) return
  // Some amounts are stored rounded.
  return filedFor.minus(withExtras).abs().lt(filedFor.minus(total).abs())
}

/** A category's own form, in the generation in force. It follows the claim's type, which the user may still change. */
export function categoryVariant(claim: ClaimInHand, CategoryId: string): FormVariant {
  const isCtc = CategoryId === categories.ctc
  const isSecond = settings.isSelvaneCustomer
  // The pair holds functions, so only the chosen form gets built.
  const [first, second] = isCtc ? [ctcFirst, ctcSecond] : [() => nctcFirst, nctcSecond]
  const form = isSecond ? second() : first()
  const isCtcTravel = () => isCtc && claim.type?.subModuleCode === 'TRF'
  return {
    ...form,
    getFields: (question, year) => formVariant(claim).getFields(question, year),
    // A getter because `claim.type` is looked up at each read: the limit, like `hidesType` below,
    // follows a change of type while the form is open. Spreading the returned object would freeze
    // both at their values of that moment.
    get dailyLimit() {
      return isCtcTravel() && !isSecond ? undefined : form.dailyLimit
    },
    get hidesType() {
      return isCtcTravel()
    },
  }
}
