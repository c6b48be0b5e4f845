import { addDays, today, writeDay } from '#frame/days'
import { insist } from '#server/insist'
import { getSasURL } from '#server/storedFiles'
import { sessionVars } from '#session/vars'
import {
  fetchRosterDetails,
  fetchShiftWiseResourceCount,
  type RosterCycle,
  type RosterEmployee,
  type RosterShift,
} from './roster.server'

declare global {
  interface SessionVars {
    rosterObj: Roster
    /** Where the roster's photos can be read for a minute. */
    imagesObj: {
      /** The folder's address, and the right to read from it. */
      imageRosterPaths: [folder: string, right: string]
      /** When they were read, by the phone's clock in ms. */
      imageRosterTime: number
    }
  }
}

export interface Roster {
  rosterDetails: {
    rosterOpenCycle?: RosterCycle
    rosterEmployeeList: RosterEmployee[]
    rosterRecordsCounts: string
  }
  shiftDetails: { shiftList: RosterShift[] }
  /** "1" where weekly-off patterns, and rate cards, may be given. */
  ApplyWOPatternAccess?: string
  RosterTransfer?: string
  employeesPageSize?: number
}

const dayFromNow = (days: number) => writeDay(addDays(today(), days), 'DD/MM/YYYY')

async function readDetails(FromDate: string, ToDate: string): Promise<Roster['rosterDetails']> {
  const PageSize = sessionVars.rosterObj?.employeesPageSize ?? 30
  const { Table1, Table2, Table3 } = await fetchRosterDetails({ FromDate, ToDate, PageSize, PageIndex: '1' })
  return {
    rosterOpenCycle: Table1,
    rosterEmployeeList: Table2.EmployeeList,
    rosterRecordsCounts: Table3?.CountMessage ?? '',
  }
}

async function readShifts(FromDate: string, ToDate: string): Promise<Omit<Roster, 'rosterDetails'>> {
  const { Table1, Table2, Table3, Table4 } = await fetchShiftWiseResourceCount(FromDate, ToDate)
  return {
    shiftDetails: { shiftList: Table2.Shifts.length ? Table2.Shifts : Table1 },
    ApplyWOPatternAccess: Table3?.ApplyWOPatternAccess,
    RosterTransfer: Table4?.RosterTransfer,
  }
}

/** One photo's address opens the whole folder. */
async function readPhotoFolder(employees: RosterEmployee[]) {
  const photo = employees.find(({ EmployeePhoto }) => EmployeePhoto)?.EmployeePhoto
  if (!photo) return
  const [address = '', right = ''] = (await getSasURL(photo, 'roster')).split('?')
  sessionVars.imagesObj = {
    imageRosterPaths: [address.slice(0, address.lastIndexOf(photo)), right],
    imageRosterTime: Date.now(),
  }
}

/** Gets the roster from a month ago to a month ahead, with its shifts and photos, before its page opens. */
export async function beforeRoster() {
  const days = [dayFromNow(-30), dayFromNow(30)] as const
  const [rosterDetails, shifts] = await Promise.all([
    insist(() => readDetails(...days), 'Error in fetching roster details, please try again.'),
    insist(() => readShifts(...days), 'Error in fetching roster shift details, please try again.'),
  ])
  sessionVars.rosterObj = { ...sessionVars.rosterObj, rosterDetails, ...shifts }
  // The roster opens without photos too.
  await readPhotoFolder(rosterDetails.rosterEmployeeList).catch(() => {})
}
