/*
 * Fetches the tabs that the server offers and reads their fields with the same reader from which
 * StayTab is derived, so type and check cannot drift apart.
 */
import { dataIn } from '#features/bank/schemeReplies'
import { serviceOf } from '#features/bank/schemeService'
import { count, list, optional, type Read, record, reply, text, yes } from '#server/read'
import { quiet } from '#server/servers'

export const welfareServices = serviceOf('Error')

const tabs = list(
  record({ tabName: text, houseTypeId: count, isVisible: yes, isReport: yes, color: text, iconName: text }),
)
export type StayTab = Read<typeof tabs>[number]

export const getTabs = () => dataIn(welfareServices.get('getTabs', undefined, reply(optional(tabs)), quiet))
