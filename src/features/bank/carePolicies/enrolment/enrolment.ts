import { t } from '#base/translate'
import { getCountriesList, getStatesList } from '#features/bank/pensioner/details/masters.server'
import { fetchFailed } from '#features/bank/pensioner/pensionerService'
import { alert, tellError } from '#frame/popups'
import type { TemplateResult, View } from '#frame/view'
import { aborted } from '#server/errors'
import { type Id, text } from '#server/read'
import { Form } from '#ui/form'
import { PlaceFields } from '#ui/place'
import { Fetched } from '#ui/states'
import { enrolled } from '../enrolled'
import type { ChosenPolicy } from '../policyPage'
import { getFullTransactionDetails } from '../transactions/transactions.server'
import { addressFaults, noAddress, savedAddress } from './address'
import { coverFaults, noCover, type Offers, savedCover } from './cover'
import {
  checkCalender,
  dependentData,
  enrollForPolicy,
  getCategoryList,
  getCitiesList,
  getEPharmacyVendorList,
  getPensionerDetails,
  type PolicyMember,
} from './enrolment.server'
import { enrolmentRecord } from './record'

/** Which of the lists that only some policies have are asked for. */
export interface Asks {
  hasVendor: boolean
  hasCategory: boolean
}

export const tellSuccess = (message: string) => alert({ title: t('Success'), message: t(message) })

/** The same where the enrolment isn't sent yet: the user reads what is still to do. */
export const tellStep = (message: string, next: string) =>
  alert({ title: t('Success'), message: `${t(message)} ${t(next)}`, btnText: t('Continue') })

/** Back to the cards, unless the user has gone elsewhere meanwhile. */
export function goBack({ signal }: { signal: AbortSignal }) {
  if (!signal.aborted) history.back()
}

/** One enrolment in the chosen policy: what is on offer, what the user has entered, and its transaction. */
export class Enrolment {
  /** The transaction and its year: the draft's at first, then those of the latest enrolment request. */
  saved?: { transactionId: Id; calenderId?: number }
  /** The plan that is ticked among those of that year. */
  planId?: string
  readonly member
  readonly calendars
  readonly dependants
  readonly vendors
  readonly categories
  readonly address
  readonly place
  readonly cover
  readonly #draft
  readonly #lists
  readonly #host

  constructor(host: View<ChosenPolicy>, asks: () => Asks) {
    const ofPolicy = <T>(read: (policyId: number) => Promise<T>) =>
      new Fetched(host, () => read(host.options.policyId))
    this.#host = host
    this.#draft = new Fetched(host, () => this.#restore(), { isOnce: true })
    this.#lists = new Fetched(host, async () => {
      await Promise.all(
        [this.calendars, this.dependants, this.categories, this.vendors].map(({ load }) => load()),
      )
      return true
    })
    this.member = ofPolicy(getPensionerDetails)
    this.calendars = ofPolicy(checkCalender)
    this.dependants = ofPolicy(dependentData)
    this.categories = ofPolicy(async () => (asks().hasCategory ? getCategoryList() : []))
    this.vendors = ofPolicy(async id => (asks().hasVendor ? getEPharmacyVendorList(id) : []))
    this.address = new Form(host, noAddress, addressFaults)
    this.place = new PlaceFields(host, this.address, 'pinCode', {
      countries: getCountriesList,
      states: getStatesList,
      cities: getCitiesList,
    })
    this.cover = new Form(host, noCover, cover => coverFaults(cover, this.offers), { isEager: true })
  }

  get offers(): Offers {
    return {
      calendars: this.calendars.value,
      dependants: this.dependants.value,
      vendors: this.vendors.value,
      categories: this.categories.value,
    }
  }

  async #restore() {
    const transactionId = this.#host.options.selectedTransactionId
    if (transactionId) {
      const draft = await getFullTransactionDetails(transactionId)
      this.address.reset(savedAddress(draft))
      this.cover.reset(savedCover(draft))
      this.saved = { transactionId, calenderId: draft.detail.calenderId }
      this.planId = draft.plans[0]?.planId
    }
    return true
  }

  get isReady() {
    return !!this.#draft.value && !!this.member.value
  }

  /** Nothing can be entered before the member and the draft have come: the draft would overwrite it. */
  whenReady(content: (member: PolicyMember) => TemplateResult) {
    return this.member.show(member => this.#draft.show(() => content(member)))
  }

  /** Each list fails alone, but they show together: a late one would move the fields below it away. */
  whenListed(content: () => TemplateResult) {
    return this.#lists.show(content)
  }

  /** Opens the transaction or changes it, and gives the server's message. A plan holds only for its year. */
  async send() {
    const which = { policyId: this.#host.options.policyId, transactionId: this.saved?.transactionId }
    const record = enrolmentRecord(which, this.address.values, this.cover.values, this.offers)
    const { data: transactionId, message, asCame } = await enrollForPolicy(record)
    if (!transactionId) {
      // A small `message` only says that the reply is good.
      await tellError(text(asCame.Message) || fetchFailed)
      throw aborted()
    }
    const { calenderId } = record
    if (calenderId !== this.saved?.calenderId) this.planId = undefined
    this.saved = { transactionId, calenderId }
    enrolled.tell()
    return message
  }
}
