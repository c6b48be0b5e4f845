/** The part of a `Form` that a list of rows needs. */
interface Faulted {
  error(name: string): string | undefined
}

/** A row of a form keeps its key while others come and go, also where it comes back after the phone has ended the app. */
export interface Keyed {
  key: string
}

export const withKey = <Row extends object>(row: Row): Row & Keyed => ({ ...row, key: crypto.randomUUID() })

/** The name under which a form tells the fault of a row's field. */
const faultName = ({ key }: Keyed, name: string) => `${name}_${key}`

/** The faults of all rows, for a form's own. */
export const rowFaults = <Row extends Keyed>(
  rows: Row[],
  faultsOf: (row: Row) => Record<string, string | false>,
) =>
  Object.fromEntries(
    rows.flatMap(row => Object.entries(faultsOf(row)).map(([name, fault]) => [faultName(row, name), fault])),
  )

/**
 * Ties a field to a text of one row, as `Form.bind` does to a value. `store` gets all rows, with that one changed. A row
 * that stands there has to be filled in whole.
 */
export const rowBinder =
  <Row extends Keyed>(form: Faulted, rows: () => Row[], store: (rows: Row[]) => void) =>
  <Name extends keyof Row & string>(row: Row, name: Name) => {
    const enter = (value: string) =>
      store(rows().map(other => (other.key === row.key ? { ...other, [name]: value } : other)))
    const id = faultName(row, name)
    return { id, value: row[name], error: form.error(id), isRequired: true, onInput: enter, onChange: enter }
  }
