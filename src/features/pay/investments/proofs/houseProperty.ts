import { amount, zero } from '#ui/money'

export const houseFields = [
  'AnnualRent',
  'MunicipalTax',
  'FirstLenderInterest',
  'SecondLenderInterest',
] as const

/** What isn't a number above 0 counts as 0. */
export function positive(typed: string) {
  const value = amount(typed)
  return value?.gt(0) ? value : zero
}

/** The income, or the loss, of a let property. */
export function houseProperty(typed: Record<(typeof houseFields)[number], string>) {
  const grossAnnualValue = positive(typed.AnnualRent).minus(positive(typed.MunicipalTax)).round(2)
  const repairs = grossAnnualValue.times('0.3').round(2)
  const annualValue = grossAnnualValue.minus(repairs)
  const interest = positive(typed.FirstLenderInterest).plus(positive(typed.SecondLenderInterest))
  return { grossAnnualValue, repairs, annualValue, net: annualValue.minus(interest).round(2) }
}
