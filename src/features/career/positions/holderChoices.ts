import { dotted } from '#base/lines'
import { matching } from '#ui/searchList'
import { getPositionCodeEmployeeList, type PositionHolder } from './positions.server'

/** A holder as a search field offers them; the value is the position. */
const entryOf = ({ positionCode, name, employeeCode }: PositionHolder) => ({
  value: positionCode,
  label: name,
  detail: dotted(employeeCode, positionCode),
  employeeCode,
})
export type HolderEntry = ReturnType<typeof entryOf>

/** The choices of a search field: the holders of all other positions, read once with the first search. */
export function otherHolders(positionCode: string) {
  let holders: PositionHolder[] | undefined
  return async (typed: string) => {
    holders ??= await getPositionCodeEmployeeList()
    return matching(holders.filter(holder => holder.positionCode !== positionCode).map(entryOf), typed)
  }
}
