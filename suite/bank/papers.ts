import { addressOf, keepFile } from '#suite/files'
import { pdf } from '#suite/pdf'
import type { Asking } from '#suite/suite'
import { type Amount, getAmountInrFraction } from '#ui/money'

/** The PDF's font has no rupee sign. */
export const rupees = (value: Amount) => getAmountInrFraction(value).replace('₹', 'Rs ') || '-'

/** Makes a PDF about a record, and says where it lies. */
export function paperOf({ suite, company }: Asking, title: string, id: number, lines: string[]) {
  const fileName = `${title} ${id}.pdf`
  const file = new File([pdf(title, [company.name, ...lines])], fileName, { type: 'application/pdf' })
  return { fileName, fileUrl: addressOf(keepFile(suite, file)) }
}

/** The page that a query names, counted from 1. */
export function pageOf<T>(all: T[], { PageIndex, PageSize }: Asking['query']) {
  const end = Number(PageIndex) * Number(PageSize)
  return all.slice(end - Number(PageSize), end)
}
