import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import type { Address } from '#frame/pages'
import { type Partner, roomOf } from './message'

declare global {
  interface SessionVars {
    /** Whom the chat page shows, or showed last. */
    receiverEmployeeDetails: Partner
  }
}

export const isChatOffered = () => !!settings.enableChat && !sessionVars.isProxyLogin

/** Chat stays within the user's company. */
export const colleaguesRoom = (code: string) => roomOf(getCompanyCode(), code)

export const getMyChatRoomName = () => colleaguesRoom(getEmployeeCode())

export const isChatOpen = (code: string) =>
  sessionVars.currentPage === 'chatLayout' && sessionVars.receiverEmployeeDetails?.code === code

/** The name stands there for people: anybody can write another one into a link. */
export const chatAddress = ({ code, name }: Partner): Address =>
  `chat/${encodeURIComponent(code)}/${encodeURIComponent(name)}`

/** Lets the chat that opens next know whose it is. */
export function handOver({ code, name }: Partner) {
  sessionVars.receiverEmployeeDetails = { code: code.toLowerCase(), name }
}
