/*
 * Reads what a monthly form needs before a month is opened: the configuration of the claim type,
 * the months open to it, its disclaimers with a possible bar, and the posts to choose from. The
 * configuration comes first, because its isOld flag decides which request fetches the master. Each
 * answer is reshaped here, so callers don't see which of the two was used.
 */
import { count, first, map, named, optional, type Read, record, rowsWith, text, yes } from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import { microService, orNone, quiet } from '#server/servers'
import { disclaimerList } from '../../bank/setUp.server'
import { claimYear } from '../../core/year'

/** A claim type in the configuration that its servers run. */
export interface ConfiguredMonthly {
  claimTypeId: string
  /** Each step of a month has a request of its own. */
  isOld: boolean
}

const configue_old = 1

/**
 * Without a row the status is undefined, which differs from 1, so the type counts as not old.
 */
export const getBindClaimCheckApiConfig = (claimTypeId: string) =>
  microService.get(
    'getBindClaimCheckApiConfig',
    { claimTypeID: claimTypeId },
    map(
      first(record({ Status: count })),
      (row): ConfiguredMonthly => ({ claimTypeId, isOld: row?.Status === configue_old }),
    ),
    orNone,
  )

const billMonth = record({
  Month: text,
  Date: day('DD/MM/YYYY'),
  NoOfDays: count,
  EmployeeGroup: text,
  EmployeeSubGroup: text,
})
const billMonths = rowsWith('Date', billMonth)
export type BillMonth = Read<typeof billMonths>[number]

/** The months that can still be claimed. */
export const getClaimMonths = (claimTypeID: string) =>
  microService.get('getClaimMonths', { claimTypeID, year: claimYear() }, billMonths, orNone)

/**
 * IsAuthorized may be absent, which has to stay distinct from false.
 */
const flags = record({
  IsAuthorized: optional(yes),
  AuthorizedMsg: text,
  IsAssetLiability: yes,
  IsAssetLiabilityMsg: text,
  IsForeignPosting: yes,
  ForeignPostingMsg: text,
})

/**
 * The first reason that applies wins, and '' means no bar. Only an explicit false refuses
 * authorization; if its message is empty, the fixed sentence is used.
 */
const barOf = (given: Read<typeof flags>) =>
  (given.IsAuthorized === false && (given.AuthorizedMsg || 'You are not eligible for this claim type.')) ||
  (given.IsAssetLiability && given.IsAssetLiabilityMsg) ||
  (given.IsForeignPosting && given.ForeignPostingMsg) ||
  ''

/**
 * A missing part of the answer gives no disclaimers or no bar, rather than a failure.
 */
const master = map(
  record({ claimSubType: first(record({ disclaimerList })), subModuleData: first(flags) }),
  ({ claimSubType, subModuleData }) => ({
    disclaimers: claimSubType?.disclaimerList ?? [],
    /** Why the employee may claim no month. */
    bar: subModuleData ? barOf(subModuleData) : '',
  }),
)

/**
 * The old request takes the id as a number together with the claim year, the other only the id as
 * text; one reader serves both.
 */
export const claimSubMaster = ({ claimTypeId, isOld }: ConfiguredMonthly) =>
  isOld
    ? microService.post(
        'claim_get_sub_type_ms',
        { claimTypeId: Number(claimTypeId), year: claimYear(), isApprover: true },
        master,
        quiet,
      )
    : microService.get('claim_get_sub_type_ms_v2', { ClaimTypeID: claimTypeId }, master, quiet)

/**
 * Renames ID and Name to the value and label that a select takes.
 */
export const choices = rowsWith('value', record({ value: named('ID', text), label: named('Name', text) }))

/** The posts that can be claimed for at a higher scale. */
export const getclaimingdetail = (claimTypeID: string) =>
  microService.get('getclaimingdetail', { claimTypeID }, choices, needed)

export const getworkingdetail = (claimTypeID: string) =>
  microService.get('getworkingdetail', { claimTypeID }, choices, needed)
