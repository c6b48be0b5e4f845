/** `applyLeave.second.popup` */
export const screenName = (path: string) => path.slice(path.lastIndexOf('/') + 1, -'.ts'.length)

/** Each path under its file's name. Two screens of one name stop the start. */
export function pathsByName(all: string[]) {
  const found = new Map<string, string>()
  for (const path of all) {
    const name = screenName(path)
    if (found.has(name)) throw new Error(`Two screens are called ${name}: ${found.get(name)} and ${path}`)
    found.set(name, path)
  }
  return found
}
