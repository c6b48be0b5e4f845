/** The font knows neither rupees nor Hindi. */
const escaped = (text: string) =>
  text
    .replaceAll('₹', 'Rs ')
    .replace(/[\\()]/g, '\\$&')
    .replace(/[^\x20-\x7e]/g, '-')

/**
 * An empty line matches nothing; the fallback keeps it as a blank row.
 */
const wrapped = (line: string) => line.match(/.{1,90}(\s|$)/g) ?? ['']

type Page = [title: string, lines?: string[]]

/**
 * Each Td moves on from the last position: the title stands at 770, the first row at 740, the next
 * at 722. Splitting long text into pages is left to the caller.
 */
const contentOf = ([title, lines = []]: Page) =>
  [
    `BT /F1 18 Tf 56 770 Td (${escaped(title)}) Tj /F1 11 Tf 0 -12 Td`,
    ...lines.flatMap(wrapped).map(line => `0 -18 Td (${escaped(line)}) Tj`),
    'ET',
  ].join('\n')

/** A PDF whose pages each have a title, and paragraphs below it. */
export function pdfOfPages(...pages: Page[]) {
  // Objects 1 to 3 are the catalog, the page list and the font. Each page then takes two, itself
  // and its content: 4 and 5, then 6 and 7. The order of the list below must agree.
  const numberOf = (page: number) => 4 + 2 * page
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    `<</Type/Pages/Kids[${pages.map((_, page) => `${numberOf(page)} 0 R`).join(' ')}]/Count ${pages.length}>>`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
    ...pages
      .map(contentOf)
      .flatMap((text, page) => [
        `<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents ${numberOf(page) + 1} 0 R/Resources<</Font<</F1 3 0 R>>>>>>`,
        `<</Length ${text.length}>>stream\n${text}\nendstream`,
      ]),
  ]
  let file = '%PDF-1.4\n'
  // The table needs byte offsets. Lengths in characters serve because escaped leaves only ASCII in
  // the texts.
  const starts = objects.map((object, index) => {
    const start = file.length
    file += `${index + 1} 0 obj${object}endobj\n`
    return `${String(start).padStart(10, '0')} 00000 n \n`
  })
  const size = objects.length + 1
  const table = `xref\n0 ${size}\n0000000000 65535 f \n${starts.join('')}trailer<</Size ${size}/Root 1 0 R>>\n`
  return new Blob([`${file}${table}startxref\n${file.length}\n%%EOF`], { type: 'application/pdf' })
}

/** The same of one page. */
export const pdf = (...page: Page) => pdfOfPages(page)

export async function base64(document: Blob) {
  // btoa wants one character for each byte.
  const bytes = new Uint8Array(await document.arrayBuffer())
  return btoa(String.fromCharCode(...bytes))
}
