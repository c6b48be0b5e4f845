/** The entries of a list that is written with commas. */
export const entriesIn = (list: string) =>
  list
    .split(',')
    .map(entry => entry.trim())
    .filter(Boolean)

/**
 * The kinds stand in the order in which they were switched on; those that the app doesn't know stay. Who is back at the
 * stored ones has changed nothing.
 */
export function switchKind(contentTypes: string, kind: 'Image' | 'Video', isOn: boolean, stored: string) {
  const others = entriesIn(contentTypes).filter(other => other !== kind)
  const kinds = isOn ? [...others, kind] : others
  const isStored = String([...kinds].sort()) === String(entriesIn(stored).sort())
  return isStored ? stored : kinds.join(',')
}
