/*
 * Lays a change over an entry without faults, runs entryFaults on the result and compares the
 * names of the faulted fields, joined by commas, with the expected text. An unexpected second
 * fault therefore fails a case too.
 */
import { expect, test } from 'vitest'
import type { CifEntry, CifRow } from './cif.server'
import { entryFaults } from './rules'

const role = { roleStartDate: '2026-04-01', roleEndDate: '2026-12-31' }
/**
 * The approved row begins on 30 June, the day after the entry ends, so one day more collides. The
 * row for number 2 is rejected and blocks nothing, though it spans the whole role.
 */
const others = [
  { cifNumber: '1', cifStartDate: '2026-06-30', cifEndDate: '2026-07-31', statusId: 4 },
  { cifNumber: '2', cifStartDate: '2026-04-01', cifEndDate: '2026-12-31', statusId: 5 },
] as CifRow[]
const entry = { cifNumber: '1', percentage: '100', cifStartDate: '2026-04-01', cifEndDate: '2026-06-29' }

test.each<[Partial<CifEntry>, string]>([
  [{}, ''],
  [{ cifNumber: '' }, 'cifNumber'],
  [{ cifEndDate: '2026-06-30' }, 'cifNumber'],
  [{ cifStartDate: '2026-08-01', cifEndDate: '2026-12-31' }, ''],
  [{ cifNumber: '2' }, ''],
  [{ percentage: '0' }, 'percentage'],
  [{ percentage: '100.01' }, 'percentage'],
  [{ percentage: '.' }, 'percentage'],
  [{ cifStartDate: '2026-03-31' }, 'cifStartDate'],
  [{ cifStartDate: '' }, 'cifStartDate'],
  [{ cifNumber: '3', cifEndDate: '2027-01-01' }, 'cifEndDate'],
  [{ cifStartDate: '2026-06-30' }, 'cifEndDate'],
])('a row with %o is wrong in "%s"', (change, wrong) => {
  const faults = Object.entries(entryFaults({ ...entry, ...change }, role, others))
  expect(faults.flatMap(([name, fault]) => (fault ? [name] : [])).join()).toBe(wrong)
})
