import { type Asked, coreService } from '../../../server/servers'
import { questionAbout } from '../approvals.server'
import type { ApprovalRecord } from '../record'

const quiet: Asked = { quiet: true }

const rowsOf =
  <Row>(key: string) =>
  async (record: ApprovalRecord) =>
    (await coreService.post<{ Table1?: Row[] }>(key, questionAbout(record), quiet)).Table1

/** One date of an application for outdoor duty or work from home; times as hh:mm. */
export interface OutdoorEntry {
  SubID: string
  /** YYYY-MM-DD */
  Date: string
  OutdoorType?: string
  InTime: string
  OutTime: string
  Remarks?: string
}

export const getOutdoordata = rowsOf<OutdoorEntry>('getOutdoordata')

/** What goes in `XMLVariable1` where not all dates are accepted: the `SubID`s of both kinds, each with commas. */
export interface DatesDecision {
  ids: string
  rid: string
}

/** A corrected day; times as hh:mm. */
export interface RegularizedDay {
  /** YYYY-MM-DD */
  Date: string
  Shift?: string
  /** As the readers took them; empty where they took none. */
  ActualIn?: string
  ActualOut?: string
  /** As the employee asks for them. */
  Regin: string
  Regout: string
  Reason?: string
}

export const getRegularizedata = async (record: ApprovalRecord) => {
  const { DO } = await coreService.post<{ DO?: { Response?: RegularizedDay[][] } }>(
    'getRegularizedata',
    questionAbout(record),
    quiet,
  )
  return DO?.Response?.[0]
}
