import { type AnyView, html, nothing, type TemplateResult, t } from '#frame/view'
import type { Id } from '#server/read'
import { Following } from '#ui/following'
import { failedLine } from '#ui/states'
import { approvalHierarchy } from '../bank/approvalHierarchy'
import { type ApproverList, getClaimsApproverList } from '../bank/approvers.server'
import { acceptedDisclaimers } from '../bank/disclaimers'
import { claimHeading } from '../bank/read/claimParts'
import { getDetails } from '../bank/read/header.server'
import { claimSubTypeFill } from '../bank/setUp.server'
import { claimYear } from '../core/year'

interface Reading<T> {
  claimId: () => Id | undefined
  fetch: (claimId: Id) => Promise<T | undefined>
  body: (claim: NonNullable<T>) => TemplateResult
  /** Missing where the claim is read without its approvers. */
  approverList?: ApproverList
  /** The ticks that were saved with it; a claim that keeps none has accepted every disclaimer. */
  ticksOf?: (claim: T) => { id: string; isCheck: boolean }[]
}

/** A claim that was sent, to read: whose it is, its values, its disclaimers and its approvers. */
export class StoredClaim<T> {
  readonly #reading: Reading<T>
  readonly #header
  readonly #claim
  readonly #setUp
  readonly #approvers

  constructor(host: AnyView, reading: Reading<T>) {
    const { claimId, fetch, approverList: list } = reading
    const typeId = () => this.#header.value?.ClaimTypeID
    this.#reading = reading
    this.#header = new Following(host, claimId, getDetails)
    this.#claim = new Following(host, claimId, fetch)
    this.#setUp = new Following(host, typeId, id => claimSubTypeFill(id, claimYear()))
    this.#approvers = new Following(
      host,
      () => list && typeId(),
      claimTypeId => getClaimsApproverList({ list: list!, claimTypeId, claimId: claimId() }),
    )
  }

  #disclaimers() {
    const claim = this.#claim.value
    const notes = this.#setUp.value?.disclaimers
    // A cancelled one may have been a draft.
    if (!claim || this.#header.value?.Status === 'Cancelled') return nothing
    if (!notes) return failedLine(this.#setUp, t('The disclaimers did not load'))
    const ticks = this.#reading.ticksOf?.(claim) ?? notes.map((_, id) => ({ id: String(id), isCheck: true }))
    return acceptedDisclaimers(
      ticks
        .map(({ id, isCheck }) => ({ note: notes[Number(id)] ?? '', isTicked: isCheck }))
        .filter(({ note }) => note),
    )
  }

  #values(beside: unknown) {
    return html`
      ${this.#header.show(header => claimHeading(header, 'PF Index No'))} ${beside}
      ${this.#claim.show(this.#reading.body, { empty: { title: t('No data found') } })} ${this.#disclaimers()}`
  }

  /** As a sheet's body; `beside` stands under the heading. */
  inSheet(beside: unknown = nothing) {
    return html`${this.#values(beside)} ${approvalHierarchy(this.#approvers.value)}`
  }

  /** As a whole page; `beside` stands under the claim. */
  asPage(beside: unknown = nothing) {
    return html`<main class="app-main stack">
      <section class="card card-body">${this.#values(nothing)}</section>
      ${beside} ${approvalHierarchy(this.#approvers.value)}
    </main>`
  }
}
