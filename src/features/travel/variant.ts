import { settings } from '#base/settings'
import { chooseTravelServer } from '#server/travel'

declare global {
  interface Settings {
    /** The company's travel service is of the Quarvel kind. */
    isQuarvelTravel: boolean
  }
}

/** All that differs between the two kinds of travel service. */
interface Variant {
  /** Companies that try a new version have a server of their own. */
  hasTrialServer: boolean
  /** A request is submitted before it is saved, and mailed after. */
  submitsFirst: boolean
  /** Each list of a stay is sent in four places, three of them empty. */
  spreadsStayLists: boolean
  /** How a closing names its request. */
  closing: (id: unknown) => object
}

const standard: Variant = {
  hasTrialServer: true,
  submitsFirst: false,
  spreadsStayLists: false,
  closing: id => ({ TravelID: String(id), FlagID: '5', SponsorTrip: 0 }),
}

const quarvel: Variant = {
  hasTrialServer: false,
  submitsFirst: true,
  spreadsStayLists: true,
  closing: TravelID => ({ TravelID, FlagID: '5' }),
}

export const variant = () => (settings.isQuarvelTravel ? quarvel : standard)

/** Each page does this before its first request: a reload can start on any of them. */
export const chooseServer = () => chooseTravelServer(variant())
