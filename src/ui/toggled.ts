/** The list with the entry where it lacked it, and without it where it had it. */
export const toggled = <T>(entries: T[], entry: T) =>
  entries.includes(entry) ? entries.filter(other => other !== entry) : [...entries, entry]
