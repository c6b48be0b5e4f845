/** The entries of a list that is written with commas. */
export const entriesIn = (list: string) =>
  list
    .split(',')
    .map(entry => entry.trim())
    .filter(Boolean)

/** The kinds stand in the order in which they were switched on; those that the app doesn't know stay. */
export function switchKind(contentTypes: string, kind: 'Image' | 'Video', isOn: boolean) {
  const others = entriesIn(contentTypes).filter(other => other !== kind)
  return (isOn ? [...others, kind] : others).join(',')
}
