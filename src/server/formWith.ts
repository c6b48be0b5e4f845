type Part = string | number | boolean | Blob

/** The body of a request with files. A list goes out as several parts of one name, and what is undefined not at all. */
export function formWith(parts: Record<string, Part | Part[] | undefined>) {
  const form = new FormData()
  for (const [name, given] of Object.entries(parts))
    for (const part of [given ?? []].flat()) form.append(name, part instanceof Blob ? part : String(part))
  return form
}
