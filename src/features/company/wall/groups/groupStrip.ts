import { t } from '#base/translate'
import { type Fetched, failedLine } from '#ui/states'
import { chips } from '#ui/tabs'
import type { OwnGroup } from './groups.server'

/** Narrows a list of posts to one of the user's groups. */
export function groupStrip(groups: Fetched<OwnGroup[]>, value: string, onChange: (groupID: string) => void) {
  if (!groups.value?.length && !groups.isLoading) return failedLine(groups, t('The groups did not load.'))
  const choices = (groups.value ?? []).map(({ groupID, groupName }) => ({ value: groupID, label: groupName }))
  return chips({
    label: t('Group'),
    value,
    choices: [{ value: '', label: t('All groups') }, ...choices],
    onChange,
  })
}
