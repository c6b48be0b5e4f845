import { track } from '#device/analytics'
import { html, nothing, type TemplateResult, t, View } from '#frame/view'
import { hasFailed, isAnswered, refused } from '#server/errors'
import { Fetched } from '#ui/states'
import { approvalSheet, approverList, ownSheet } from './approvalSheet'
import { getApproverdata } from './approvals.server'
import { requestSummary } from './card'
import { approve, askAndReject, underWay } from './decide'
import type { ApprovalRecord } from './record'

interface RequestOptions {
  requestModel: ApprovalRecord
  /** The list that opened it; without one the inbox. */
  requestFrom?: 'approverScreen' | 'transactionHistory'
}

/** What a reply must have; where it hasn't, the dialog says `missing` and offers a retry. */
export function required<T>(found: T | undefined, missing = t('No data found')): T {
  if (!found) throw refused(missing)
  return found
}

/** The server keeps it from whoever decides: another try would bring nothing either. */
const isDenied = ({ error }: Fetched<unknown>) => isAnswered(error) && !hasFailed(error)

/** The dialog of a request that reads its details by itself. It can be decided on once they are shown. */
export abstract class RequestPopup<
  Details,
  Options extends RequestOptions = RequestOptions,
> extends View<Options> {
  protected abstract readonly heading: string
  /** What the analytics know the dialog by. */
  protected readonly screen?: readonly [category: string, action: string]

  /** Stands for an approver's telephone number that isn't known; else it is left out. */
  protected readonly missing: string = ''

  protected abstract read(record: ApprovalRecord): Promise<Details>
  protected abstract body(details: Details): TemplateResult

  protected details = new Fetched(this, () => this.read(this.record))
  private approvers = new Fetched(this, () => getApproverdata(this.record))

  /** What one approves by beside the details. */
  protected readonly grounds: Fetched<unknown>[] = []
  /** The letter that an approval sends out, which `body` shows: nobody agrees to one that hasn't come yet. */
  protected readonly letter?: Fetched<unknown>

  constructor() {
    super()
    underWay.watch(this)
  }

  protected get record() {
    return this.options.requestModel
  }

  protected get isOwn() {
    return this.options.requestFrom === 'transactionHistory'
  }

  /** What goes with a decision can be entered until there is one. */
  protected get isOpen() {
    return !this.isOwn && this.record.approvalStatusString === 'Pending'
  }

  /** True once the request is decided. */
  protected approve(_details: Details): Promise<boolean> {
    return approve(this.record)
  }

  protected reject(_details: Details): Promise<boolean> {
    return askAndReject(this.record)
  }

  override init() {
    if (this.screen) track(...this.screen, 'Mobile')
  }

  override render() {
    const { letter } = this
    const { value, error } = this.details
    const shown = {
      title: t(this.heading),
      record: this.record,
      body: html`
        ${this.isOwn && error ? requestSummary(this.record) : nothing}
        ${this.details.show(details => this.body(details))} ${approverList(this.approvers, this.missing)}`,
    }
    if (this.isOwn) return ownSheet(this, shown)
    return approvalSheet(this, {
      ...shown,
      canDecide: value !== undefined,
      canApprove: !letter?.isLoading,
      grounds: letter && !isDenied(letter) ? [...this.grounds, letter] : this.grounds,
      approve: () => this.approve(value!),
      reject: () => this.reject(value!),
    })
  }
}
