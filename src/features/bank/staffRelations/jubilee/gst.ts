import { type Amount, amount, sum } from '#ui/money'

export interface Priced {
  price: Amount
  /** Per cent. */
  gstSlab: Amount
}

/** Rounded to the paisa; nothing while the price or the slab is missing. */
export function gstOf({ price, gstSlab }: Priced) {
  const slab = amount(gstSlab)
  return slab && amount(price)?.times(slab).div(100).round(2)
}

export function totalsOf(lines: Priced[]) {
  const price = sum(lines.map(line => line.price))
  const gst = sum(lines.map(gstOf))
  return { price, gst, total: price.plus(gst) }
}
