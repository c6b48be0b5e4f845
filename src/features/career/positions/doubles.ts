/** Of the rows that are alike, the first. */
export function firstOfEach<Row>(rows: Row[], likeness: (row: Row) => unknown): Row[] {
  const keys = rows.map(row => JSON.stringify(likeness(row)))
  return rows.filter((_, index) => keys.indexOf(keys[index]!) === index)
}

/** Of the rows that have one name, the last, in the place of the first. */
export const lastOfEach = <Row>(rows: Row[], nameOf: (row: Row) => string): Row[] => [
  ...new Map(rows.map(row => [nameOf(row), row])).values(),
]
