import { count, dictionary, list, map, named, type Read, record, reply, rowsWith, text } from '#server/read'
import { reasonIn } from '#server/reason'
import { microService, orNone, quiet } from '#server/servers'
import { amount } from '#ui/money'

/**
 * For what a screen shows by itself: there is nothing only where the server says so. An edit sends back all that it
 * starts from, and would erase what was refused.
 */
export const inPlace = {
  quiet: true,
  zeroIsNone: (message: string) => !!message && !reasonIn(message),
  fallback: 'Oops something went wrong, please try again',
} as const

const position = record({
  positionCode: named('positioncode', text),
  positionId: named('positionid', text),
  description: named('positiondescription', text),
  status: named('posstatus', text),
  /** 1 at the top. */
  level: named('levelData', count),
  reportingPositionCode: text,
  /** Empty for a vacancy. */
  holderCode: named('roleholderemployeecode', text),
  holderName: named('name', text),
  employeePhoto: text,
  yearlyCost: named('yearlyCTC', amount),
})
export type Position = Read<typeof position>

const ids = record({ positionId: text, posCode: text })

/** Beside its ids, such a row has a field for each attribute type, named by the type's id. */
const attributeValues = list(row => ({ ...ids(row), values: dictionary(text)(row) }))

const positionData = record({
  positionCodeData: rowsWith('positionCode', position),
  lvllist: list(record({ lvl: count })),
  lvlWiseConfig: list(record({ level: count, lvlAttributeList: text })),
  attributeMaster: list(record({ attributeTypeId: text, attributeTypeCode: text })),
  positionAttribute: attributeValues,
  employeeLevelAttribute: attributeValues,
})
export type PositionData = Read<typeof positionData>

/** So many levels of positions, from the top or from a given position. */
export const getPositionCodeData = (Level: number, positionCode?: string) =>
  microService.get(
    'getPositionCodeData',
    { EmployeeCode: positionCode ?? 0, Level },
    map(positionData, data => ({
      ...data,
      lastLevel: Math.min(...data.positionCodeData.map(({ level }) => level)) + Level - 1,
    })),
    quiet,
  )

const holder = record({
  name: text,
  employeeCode: named('employeecode', text),
  positionCode: text,
  positionDescription: text,
  employeePhoto: text,
})
export type PositionHolder = Read<typeof holder>

const holders = rowsWith('positionCode', holder)

export const getPositionCodeEmployeeList = () =>
  microService.get('getPositionCodeEmployeeList', undefined, holders, inPlace)

export const searchPageSize = 10

export const getPositionCodeEmployeeSearch = (SearchText: string, PageIndex: number) =>
  microService.get(
    'getPositionCodeEmployeeSearch',
    { SearchText, PageIndex, PageSize: searchPageSize },
    reply(holders),
    orNone,
  )
