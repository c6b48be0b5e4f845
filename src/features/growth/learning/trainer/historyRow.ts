import { navigate } from '#frame/pages'
import { actionRow } from '#ui/actionRow'
import { icon } from '#ui/icon'

/** Leads to all trainings that the trainer has given. */
export const historyRow = () =>
  actionRow(icon('clock-history'), 'Historical data', 'Past trainings, and how many came', () =>
    navigate('LMSHistoricalDataLayout'),
  )
