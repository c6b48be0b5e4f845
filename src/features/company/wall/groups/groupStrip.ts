/*
 * Offers the groups as chips behind "All groups", whose value is the empty text.
 */
import { t } from '#base/translate'
import { type Fetched, failedLine } from '#ui/states'
import { chips } from '#ui/tabs'
import { groupChoices, type OwnGroup } from './groups.server'

/** Narrows a list of posts to one of the user's groups. */
export function groupStrip(groups: Fetched<OwnGroup[]>, value: string, onChange: (groupID: string) => void) {
  // Chips with no group behind them would narrow nothing, so once loading has ended without any,
  // `failedLine` takes their place.
  if (!groups.value?.length && !groups.isLoading) return failedLine(groups, t('The groups did not load'))
  return chips({
    label: t('Group'),
    value,
    choices: [{ value: '', label: t('All groups') }, ...groupChoices(groups.value)],
    onChange,
  })
}
