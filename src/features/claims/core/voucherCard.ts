import { textMessages } from '#base/texts'
import { confirm } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { type Amount, amount, sum } from '#ui/money'
import { fieldValues } from './fieldControls'
import { type ClaimField, fieldKindOf, keyInWords, ownTaxes } from './fields'
import { claimMoney } from './money'
import { fieldOf, type Voucher, voucherValue } from './vouchers'

/** What a claim amount follows from beside its bill. */
const besideBill = [
  ...ownTaxes,
  'AppliedUnits',
  'Distance',
  'FuelRate',
  'OtherAmount',
  'OtherAmountAddition',
  'OtherAmountSubs',
]

/** What a card shows of a voucher unless told otherwise. */
export const summaryKeys = [
  'CarNo',
  'ChildNameEducation',
  'ClaimDate',
  'ClaimAmount',
  'BillAmount',
  'ExcessAmount',
  'Remarks',
  'FilePath',
  'BillNo',
  'ClaimMonth',
  'BillMonth',
]

interface Summary {
  keys?: string[]
  /** The fields as the company names them, once they are known. */
  configured?: ClaimField[]
  onDownload: (name: string) => unknown
}

/** Some of a voucher's values, in the voucher's own order. */
export function voucherSummary(
  voucher: Voucher,
  { keys = summaryKeys, configured = [], onDownload }: Summary,
) {
  const labelOf = (key: string) => fieldOf(configured, key)?.label ?? keyInWords(key)
  const isTelling = (key: string) => {
    if (key === 'ExcessAmount' || besideBill.includes(key)) return amount(voucher[key])?.gt(0)
    // An id without its list says nothing.
    return fieldKindOf(key) !== 'list' || !/^\d+$/.test(voucher[key] ?? '')
  }
  const fields = Object.keys(voucher)
    .filter(key => [...keys, ...besideBill].includes(key) && isTelling(key))
    .map(key => ({ key, label: labelOf(key), kind: fieldKindOf(key) }))
  const values = Object.fromEntries(fields.map(({ key }) => [key, voucherValue(voucher, key)]))
  return fieldValues(fields, values, { onDownload })
}

/** What a voucher claims with its extras; given where that isn't its claim amount. */
export const claimedLine = (total?: Amount) =>
  total
    ? html`<p class="box justify-content-between mt-3 mb-0">${t('Claimed total')} <b>${claimMoney(total)}</b></p>`
    : nothing

const isApproved = (status: string) => /^approved/i.test(status)

/** Missing until it is known of every voucher. */
export const approvedTotal = (vouchers: readonly Voucher[], status: string) =>
  isApproved(status) && vouchers.every(({ ActionAmount }) => amount(ActionAmount))
    ? sum(vouchers.map(({ ActionAmount }) => ActionAmount))
    : undefined

/** What the approvers made of a voucher, at the foot of its card. */
export function outcomeOf({ ActionAmount, ActionRemarks }: Voucher, status: string) {
  const approved = isApproved(status) && claimMoney(ActionAmount)
  return approved || ActionRemarks
    ? html`<div class="border-top mt-3 pt-3">
        ${facts({ 'Approved Amount': approved, 'Approver Remark': ActionRemarks }, { isInPairs: true })}
      </div>`
    : nothing
}

export const mayDeleteVoucher = async () =>
  !!(await confirm({
    title: t(textMessages.messageTitle.errorTitle),
    message: t('Are you sure you wish to delete this voucher, please confirm.'),
    btnText: t('Delete'),
    isDanger: true,
  }))

interface Actions {
  onEdit: () => unknown
  onDelete: () => unknown
}

/** A voucher under its number, counted from 1; `about` says what it is for. */
export function voucherCard(number: number, content: unknown, actions?: Actions, about = '') {
  const name = `${t('Voucher')} ${number}`
  return html`<article class="card" aria-label=${name}>
    <div class="item">
      <span><b>${name}</b>${about ? html`<small>${about}</small>` : nothing}</span>
      ${
        actions
          ? html`<button class="btn btn-icon" type="button" aria-label=${`${t('Edit')} ${name}`} @click=${actions.onEdit}>
                <i class="bi bi-pencil"></i>
              </button>
              <button class="btn btn-icon" type="button" aria-label=${`${t('Delete')} ${name}`} @click=${actions.onDelete}>
                <i class="bi bi-trash"></i>
              </button>`
          : nothing
      }
    </div>
    <div class="card-body pt-0">${content}</div>
  </article>`
}
