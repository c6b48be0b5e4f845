import { nothing } from '#frame/view'
import { asGiven, type Id } from '#server/read'
import { type Select, select } from '#ui/choices'
import type { Shift } from '../../attendance.server'

interface Choice extends Pick<Select, 'id' | 'label' | 'value' | 'empty' | 'isDisabled'> {
  onChange: (shift: Id) => void
}

const plain = (name: string) => name.trim().toLowerCase()

/** The shift that a request asks for by its name; '' where it is none of these. */
export const askedFor = (shifts: Shift[], name: string): Id =>
  shifts.find(({ ShiftName }) => plain(ShiftName) === plain(name))?.ShiftId ?? ''

/** The shifts that the approver may give; no list where there are none. */
export const shiftChoice = (shifts: Shift[], { onChange, ...options }: Choice) =>
  shifts.length
    ? select({
        ...options,
        choices: shifts.map(({ ShiftId, ShiftName }) => ({ value: ShiftId, label: ShiftName })),
        onChange: entered =>
          onChange(
            asGiven(
              entered,
              shifts.map(({ ShiftId }) => ShiftId),
            ),
          ),
      })
    : nothing
