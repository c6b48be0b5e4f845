import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { sessionVars } from '#base/vars'
import type { Address } from '#frame/pages'
import { type Partner, roomOf } from './message'

declare global {
  interface SessionVars {
    /** Whom the chat page shows, or showed last. */
    receiverEmployeeDetails: Partner
  }
}

/** Chat stays within the user's company. */
export const colleaguesRoom = (code: string) => roomOf(getCompanyCode(), code)

export const getMyChatRoomName = () => colleaguesRoom(getEmployeeCode())

export const isChatOpen = (code: string) =>
  sessionVars.currentPage === 'chatLayout' && sessionVars.receiverEmployeeDetails?.code === code

export const chatAddress = ({ code, name }: Partner): Address =>
  `chat/${encodeURIComponent(code)}/${encodeURIComponent(name)}`
