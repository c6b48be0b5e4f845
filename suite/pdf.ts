const escaped = (text: string) => text.replace(/[\\()]/g, '\\$&').replace(/[^\x20-\x7e]/g, '-')

const wrapped = (line: string) => line.match(/.{1,90}(\s|$)/g) ?? ['']

/** A PDF of one page: a title, and paragraphs below it. */
export function pdf(title: string, lines: string[] = []) {
  const text = [
    `BT /F1 18 Tf 56 770 Td (${escaped(title)}) Tj /F1 11 Tf 0 -12 Td`,
    ...lines.flatMap(wrapped).map(line => `0 -18 Td (${escaped(line)}) Tj`),
    'ET',
  ].join('\n')
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${text.length}>>stream\n${text}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
  ]
  let file = '%PDF-1.4\n'
  const starts = objects.map((object, index) => {
    const start = file.length
    file += `${index + 1} 0 obj${object}endobj\n`
    return `${String(start).padStart(10, '0')} 00000 n \n`
  })
  const table = `xref\n0 6\n0000000000 65535 f \n${starts.join('')}trailer<</Size 6/Root 1 0 R>>\n`
  return new Blob([`${file}${table}startxref\n${file.length}\n%%EOF`], { type: 'application/pdf' })
}
