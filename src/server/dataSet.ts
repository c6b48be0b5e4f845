import type Big from 'big.js'

/** Values in the order in which they are written. Null is written empty; undefined is left out. */
export type DataRow = Record<string, string | number | Big | null | undefined>

/** The names and the blanks that a server expects; those of a claim's vouchers unless given. */
interface DataSetForm {
  root?: string
  row?: string
  equals?: string
  between?: string
  end?: string
}

const entities: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&apos;',
}

/** A pasted text may hold characters that XML can't carry in any form. */
const forbidden = /[^\t\n\r\u0020-\ud7ff\ue000-\ufffd\u{10000}-\u{10ffff}]/gu

export const escapedForXml = (text: string) =>
  text.replace(forbidden, '').replace(/[&<>"']/g, sign => entities[sign]!)

/** As pairs where a name may stand twice. */
type Values = DataRow | [name: string, value: DataRow[string]][]

const escapedEntries = (row: Values) =>
  (Array.isArray(row) ? row : Object.entries(row))
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => {
      if (!/^[\p{L}_][\p{L}\d_.-]*$/u.test(name)) throw new Error(`"${name}" is no name for XML`)
      return [name, escapedForXml(String(value ?? ''))]
    })

/** `<NewDataset><Root Vendor = 'St John&apos;s' Amount = '12.5'  /></NewDataset>`, from values as typed. */
export function dataSet(
  rows: DataRow[],
  { root = 'NewDataset', row = 'Root', equals = ' = ', between = ' ', end = '  />' }: DataSetForm = {},
): string {
  const attributes = (values: DataRow) =>
    escapedEntries(values)
      .map(([name, value]) => `${name}${equals}'${value}'`)
      .join(between)
  return `<${root}>${rows.map(values => `<${row} ${attributes(values)}${end}`).join('')}</${root}>`
}

/** `<NewDataSet><Row><Rent>1200</Rent></Row></NewDataSet>`: one row, whose values are elements. */
export function elementDataSet(row: string, values: Values): string {
  const elements = escapedEntries(values).map(([name, value]) => `<${name}>${value}</${name}>`)
  return `<NewDataSet><${row}>${elements.join('')}</${row}></NewDataSet>`
}
