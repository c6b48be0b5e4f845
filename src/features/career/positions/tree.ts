import type { Money } from '#ui/money'
import type { Position, PositionData } from './positions.server'

/** The attributes that the position's level shows, each with the holder's own value before the position's. */
export function cardRows(data: PositionData, { level, positionId, positionCode }: Position) {
  const config = data.lvlWiseConfig.findLast(row => row.level === level)
  const own = data.employeeLevelAttribute.findLast(row => row.positionId === positionId)
  const ofPosition = data.positionAttribute.findLast(
    row => row.positionId === positionId && row.posCode === positionCode,
  )
  if (!config || !ofPosition || !data.lvllist.some(({ lvl }) => lvl === level)) return []
  return config.lvlAttributeList.split(',').map(id => ({
    key: data.attributeMaster.findLast(type => type.attributeTypeId === id)?.attributeTypeCode ?? '',
    value: own?.values[id] || ofPosition.values[id] || '',
  }))
}

/** 1.45M, 12.50K or 999 */
export function shortCost(cost: Money | undefined) {
  if (!cost) return ''
  if (cost.gte(1_000_000)) return `${cost.div(1_000_000).toFixed(2)}M`
  return cost.gte(1000) ? `${cost.div(1000).toFixed(2)}K` : cost.toString()
}

export const mostLevels = 9

/** How many levels are read from the top to show a position of this level. */
export const levelsFor = (backLevel: number) => (backLevel >= 5 ? mostLevels : backLevel >= 2 ? 6 : 3)

/** The positions directly under one, the vacant ones first; without one, those at the top. */
export function positionsUnder({ positionCodeData: all }: PositionData, above?: Position) {
  const under = all.filter(({ reportingPositionCode, level }) =>
    above ? reportingPositionCode === above.positionCode : level <= 1,
  )
  return [...under.filter(one => !one.holderCode), ...under.filter(one => one.holderCode)]
}
