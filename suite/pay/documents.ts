/*
 * Formats rupee amounts and turns lines of text into a stored PDF for the person who asks.
 */
import { nameOf } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { pdf } from '#suite/pdf'
import type { Asking } from '#suite/suite'

/**
 * Groups digits the Indian way: 150000 gives "Rs 1,50,000".
 */
export const rupees = (amount: number) => `Rs ${amount.toLocaleString('en-IN')}`

/** Makes a PDF for whoever asks, and gives its address. */
export function documentFor({ suite, company, person }: Asking, title: string, lines: string[]) {
  const made = pdf(title, [company.name, `${nameOf(person)} (${person.code})`, '', ...lines])
  return addressOf(keepFile(suite, new File([made], `${crypto.randomUUID()}.pdf`, { type: made.type })))
}
