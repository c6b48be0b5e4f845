import { readDate } from '#base/dates'
import { formatDate } from '#base/formatDate'
import { inOneLine } from '#base/lines'
import { navigate } from '#frame/pages'
import { alert, showPopup } from '#frame/popups'
import { t } from '#frame/view'
import { openModule } from '#session/webModule'
import { isOpenToChange } from '../../core/claimInHand'
import { claimTypeRefusal } from '../../core/kinds'
import type { ClaimType } from '../../core/types.server'
import { inAddress, yearOfClaim } from '../../core/year'
import type { RecentClaim } from '../recentClaims.server'

/** Where the claims of one code are filled in, and read. */
interface ClaimScreens {
  /** Opens the form, with a new claim's type or with a stored claim. */
  form: (options: object) => unknown
  view: (claim: RecentClaim) => unknown
  /** Only a draft can be continued. */
  isFinalOnceSent?: boolean
  /** What it is for, where its name alone leaves a choice between two. */
  about?: string
  /** There is one for each month. */
  isMonthly?: boolean
  /** Names the way to `view`, where that isn't "View". */
  viewLabel?: string
}

const byClaimCode: ClaimScreens = {
  form: options => navigate(`applyClaims/${inAddress(options)}`),
  view: claim => showPopup('claimViewMode', claim),
}

const medical: ClaimScreens = {
  form: options => navigate(`medicalClaim/${inAddress(options)}`),
  view: claim => showPopup('claimsMedicalReimbursementView', claim),
  about: 'Hospital, dentist, health check-up',
}

const restoration: ClaimScreens = { ...byClaimCode, about: 'For a device that was lost or stolen' }

const leaveTravel: ClaimScreens = { ...byClaimCode, form: () => openModule('claims', 'applyLtcHtc') }

type AllowancePage =
  | 'threeInOneClaim'
  | 'fiveInOneClaim'
  | 'furnitureClaimLayout'
  | 'honorariumRequestClaim'
  | 'honorariumClaim'
  | 'outOfPocketClaim'

/** An allowance is read on the page of its form. */
function allowance(page: AllowancePage, about?: string): ClaimScreens {
  const form = (options: object) => navigate(`${page}/${inAddress(options)}`)
  const view = ({ claimRequestId, claimTypeId, whenEntered }: RecentClaim) =>
    form({ claimRequestId, claimTypeId, readMode: true, claimYear: yearOfClaim(whenEntered) })
  return { form, view, about, isFinalOnceSent: true, viewLabel: 'Details' }
}

const screens: Record<string, ClaimScreens | undefined> = {
  MedicalReimbursement: medical,
  MedicalReimbursementClerical: medical,
  'Annual Medical Aid': {
    ...byClaimCode,
    about: 'Doctors, medicine and other costs, up to a sum for each year',
  },
  LTC: leaveTravel,
  HTC: leaveTravel,
  MobileRestoration: restoration,
  IpadRestoration: restoration,
  LaptopRestoration: restoration,
  Glucometer: { ...byClaimCode, isFinalOnceSent: true },
  WaterScar: { ...byClaimCode, isFinalOnceSent: true },
  MobileBillReimb: { ...byClaimCode, isMonthly: true },
  ThreeInOne: {
    ...allowance('threeInOneClaim', 'Newspaper, entertainment, conveyance and mobile of a month'),
    isMonthly: true,
  },
  FiveInOne: {
    ...allowance(
      'fiveInOneClaim',
      'Newspaper, entertainment, conveyance and mobile of a month, and leave travel',
    ),
    isMonthly: true,
  },
  FurnitureMaintenance: { ...allowance('furnitureClaimLayout'), isFinalOnceSent: false },
  HonorariumRequest: allowance('honorariumRequestClaim', 'To ask for a course before it begins'),
  Honorarium: allowance('honorariumClaim', 'The fees of a course, once it is done'),
  OutOfPocket: {
    ...allowance('outOfPocketClaim'),
    view: claim => showPopup('claimsOutOfPocketView', claim),
    isMonthly: true,
  },
  Entertainment: {
    isMonthly: true,
    form: options => navigate(`entertainmentClaim/${inAddress(options)}`),
    view: claim => showPopup('claimsEntertainmentView', claim),
  },
}

const screensOf = (claimCode: string) => screens[claimCode] ?? byClaimCode

/** The form that claim codes shape files the claims of this one. */
export const hasCodeForm = (claimCode: string) => screensOf(claimCode).form === byClaimCode.form

export function createNewClaimApplyNow(type: ClaimType) {
  if (type.validationMessage) return alert({ title: claimTypeRefusal(type) })
  return screensOf(type.claimCode).form({ claimtypeid: type.claimTypeID, claimcode: type.claimCode })
}

export const aboutOf = (claimCode: string) => screensOf(claimCode).about ?? ''

export const viewLabelOf = (claimCode: string) => screensOf(claimCode).viewLabel ?? 'View'

/** What tells a claim from the others of its type: "Entertainment Allowance, Aug 2026". */
export function claimName({ claimCode, claimTypeName, month }: RecentClaim) {
  const ofMonth = screensOf(claimCode).isMonthly && month
  return inOneLine(
    claimTypeName || t('Claim'),
    ofMonth && formatDate(readDate(month), { month: 'short', year: 'numeric' }),
  )
}

export const viewCommonClaim = (claim: RecentClaim) => screensOf(claim.claimCode).view(claim)

/** It is a draft, or was returned and has a form to correct it in. */
export const mayContinue = ({ claimCode, approvalStatus }: RecentClaim) =>
  approvalStatus === 'Draft' || (isOpenToChange(approvalStatus) && !screensOf(claimCode).isFinalOnceSent)

export function viewDraftClaim(claim: RecentClaim) {
  const { claimCode, claimRequestId, claimTypeId, subModuleCode, approvalStatus } = claim
  const obj = {
    claimCode,
    approvalStatus,
    claimTypeName: claim.claimTypeName,
    whenEntered: claim.whenEntered,
  }
  const claimYear = yearOfClaim(claim.whenEntered)
  return screensOf(claimCode).form({
    obj,
    subModuleCode,
    claimRequestId,
    claimTypeId,
    approvalStatus,
    claimYear,
  })
}
