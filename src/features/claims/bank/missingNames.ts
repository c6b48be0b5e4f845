import { chosenOf } from '../core/fieldControls'
import type { ClaimField } from '../core/fields'
import { getLists } from '../core/masters.server'
import type { TypeAndSubType } from '../core/request'
import { type Voucher, voucherValue } from '../core/vouchers'
import { nameKeyOf } from './fields'

/** The names of a voucher's choices that came as ids alone. Each list fails alone, and leaves its choice without a name. */
export async function missingNames(
  voucher: Voucher,
  fields: ClaimField[],
  question: TypeAndSubType,
): Promise<Voucher> {
  const isUnnamed = (key: string) => /^\d+$/.test(voucherValue(voucher, key)) && !voucher[nameKeyOf(key)]
  const keys = fields.filter(({ key, kind }) => kind === 'list' && isUnnamed(key)).map(({ key }) => key)
  const lists = getLists(keys, { ...question, travelRules: async () => 0 }, 'combined')
  const names = Object.entries(lists).map(async ([key, list]) => {
    const choices = await list.catch(() => [])
    return [nameKeyOf(key), chosenOf(choices, voucher[key])?.label]
  })
  return Object.fromEntries(await Promise.all(names))
}
