import { isFullPage } from '#server/read'
import { merged } from './renewal'

/** A list's rows, and how many of them each page has. */
interface ListPages<T> {
  rows: T[]
  /** Nothing where the rows have come in another way. */
  sizes: number[]
}

const areKnown = <T>({ rows, sizes }: ListPages<T>) =>
  sizes.reduce((sum, size) => sum + size, 0) === rows.length

/** The rows with one more page. */
export const withPage = <T>(pages: ListPages<T>, page: T[]): ListPages<T> => ({
  rows: [...pages.rows, ...page],
  sizes: areKnown(pages) ? [...pages.sizes, page.length] : [],
})

/** The numbers of the pages that hold these rows, or none of their own between them; nothing where nobody knows. */
export function pagesHolding<T>(pages: ListPages<T>, { from, to }: { from: number; to: number }) {
  if (!areKnown(pages)) return undefined
  let end = 0
  return pages.sizes.flatMap((size, page) => {
    const start = end
    end += size
    return start <= to && end >= from ? [page] : []
  })
}

/**
 * The rows with those pages that have come anew. A row that has moved to one of them leaves its old page, and what stood
 * after a short one, or after as many as there are now, has gone.
 */
export function withNewPages<T>(
  { rows, sizes }: ListPages<T>,
  anew: Map<number, T[]>,
  fullSize: number,
  total = 0,
) {
  const fresh = [...anew.values()].flat()
  const pages: T[][] = []
  let end = 0
  for (let page = 0; page < Math.max(sizes.length, anew.size) && (!total || end < total); page++) {
    const old = rows.slice(end, end + (sizes[page] ?? 0))
    end += old.length
    const own = anew.get(page)
    pages.push(own ?? merged(fresh, old).filter(row => !fresh.includes(row)))
    if (own && !isFullPage(own, fullSize)) break
  }
  return { rows: pages.flat(), sizes: pages.map(({ length }) => length) }
}
