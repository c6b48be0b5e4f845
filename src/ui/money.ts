const rupees = new Intl.NumberFormat('en-IN', {
  style: 'currency',
  currency: 'INR',
  minimumFractionDigits: 0,
  maximumFractionDigits: 2,
})

/** ₹1,04,860 */
export const money = (amount: number | string | null | undefined) => rupees.format(Number(amount ?? 0))
