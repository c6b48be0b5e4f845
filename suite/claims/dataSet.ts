/*
 * Reads the small XML text that saves send: one root element around self-closing rows, whose
 * single-quoted attributes become one record per row; text outside that grammar is refused.
 */
import { refuse } from '#suite/suite'

const signs: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" }

const attribute = String.raw`\s+([\w.-]+)\s*=\s*'((?:[^'<&]|&(?:amp|lt|gt|quot|apos);)*)'`

const illFormed = () => refuse('The vouchers could not be read.')

/** The rows of a data set, each with its attributes. */
export function readDataSet(
  xml: unknown,
  { root = 'NewDataset', name = 'Root' } = {},
): Record<string, string>[] {
  const row = String.raw`<${name}(?:${attribute})*\s*/>`
  const whole = new RegExp(String.raw`^<${root}>(?:\s*${row})*\s*</${root}>$`)
  // matchAll would step over text it can't match, so the whole text has to fit the anchored
  // pattern first.
  if (typeof xml !== 'string' || !whole.test(xml)) return illFormed()
  return [...xml.matchAll(new RegExp(row, 'g'))].map(([text]) => {
    const pairs = [...text.matchAll(new RegExp(attribute, 'g'))].map(([, name, value]) => [
      name,
      value!.replace(/&(\w+);/g, (_, entity) => signs[entity]!),
    ])
    const values = Object.fromEntries(pairs)
    // Of two equal names fromEntries keeps the last: A = '1' A = '2' gives 2 pairs but 1 key, and
    // is refused.
    return Object.keys(values).length === pairs.length ? values : illFormed()
  })
}
