import { nothing } from '#frame/view'
import { type Select, select } from '#ui/field'
import type { Shift } from './details.server'

/** The shifts that the approver may give; no list where there are none. */
export const shiftChoice = (
  shifts: Shift[],
  options: Pick<Select, 'label' | 'value' | 'empty' | 'onChange'>,
) =>
  shifts.length
    ? select({
        id: 'shiftType',
        choices: shifts.map(({ ShiftId, ShiftName }) => ({ value: ShiftId, label: ShiftName })),
        ...options,
      })
    : nothing
