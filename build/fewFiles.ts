import type { Plugin } from 'vite'

/** What a slow line carries while it waits for one more file, in letters of source: some 3 kB as they are sent. */
const priceOfFile = 14_000
/** Code that so many screens share comes as one. */
const many = 15

/** Modules that come in one file. */
interface Part {
  modules: string[]
  size: number
  /** The screens, and whatever else is fetched by itself, that need it. */
  users: Set<string>
}

interface Module {
  size: number
  imports: readonly string[]
}

/** What is gained where two parts come as one: files that less is waited for, less the code that is fetched in vain. */
function gain(one: Part, other: Part) {
  const [few, more] = one.users.size < other.users.size ? [one, other] : [other, one]
  let both = 0
  for (const user of few.users) if (more.users.has(user)) both++
  return both * priceOfFile - (few.users.size - both) * more.size - (more.users.size - both) * few.size
}

/** Joins each part, the smallest first, to the one with which most is gained. */
function join(parts: Set<Part>, modules: Map<string, Module>) {
  const partOf = new Map([...parts].flatMap(part => part.modules.map(id => [id, part])))
  const neededBy = (part: Part) =>
    new Set(part.modules.flatMap(id => modules.get(id)!.imports.flatMap(needed => partOf.get(needed) ?? [])))

  /** Two files that need each other could not start: no third part may stand between those that are joined. */
  function isApart(from: Part, to: Part) {
    const seen = new Set([from])
    const leadsTo = (part: Part): boolean => {
      if (part === to) return true
      if (seen.has(part)) return false
      seen.add(part)
      return [...neededBy(part)].some(leadsTo)
    }
    return [...neededBy(from)].some(part => part !== to && leadsTo(part))
  }

  for (const part of [...parts].sort((one, other) => one.size - other.size)) {
    let best: Part | undefined
    let most = 0
    for (const other of parts) {
      const gained = other === part ? 0 : gain(part, other)
      if (gained <= most || isApart(part, other) || isApart(other, part)) continue
      best = other
      most = gained
    }
    if (!best) continue
    parts.delete(part)
    best.modules.push(...part.modules)
    best.size += part.size
    for (const user of part.users) best.users.add(user)
    for (const id of part.modules) partOf.set(id, best)
  }
}

/**
 * Makes few files of the many modules, as a slow line takes long for each: one of all that each of these `steps` to the
 * first page needs beyond those before it, one of what many screens share, and of the rest what goes together. The
 * bundler's own groups don't join a page with its parts: on such a line some pages took half a second longer with them.
 */
export function fewFiles(steps: Record<string, string>): Plugin {
  const files = new Map<string, string>()
  return {
    name: 'few-files',
    apply: 'build',
    config: () => ({
      build: {
        rolldownOptions: {
          output: {
            codeSplitting: {
              groups: [
                { debugName: 'few files', name: id => files.get(id), includeDependenciesRecursively: false },
              ],
            },
          },
        },
      },
    }),
    buildEnd(error) {
      if (error) return
      const modules = new Map<string, Module>()
      const late = new Set<string>()
      const starts: string[] = []
      for (const id of [...this.getModuleIds()].sort()) {
        const { code, importedIds, dynamicallyImportedIds, isEntry } = this.getModuleInfo(id)!
        modules.set(id, { size: code?.length ?? 0, imports: importedIds })
        for (const fetched of dynamicallyImportedIds) late.add(fetched)
        if (isEntry) starts.push(id)
      }

      /** All that a module needs to start, and that has no file yet. */
      function needsOf(id: string, found = new Set<string>()) {
        if (found.has(id) || files.has(id) || !modules.has(id)) return found
        found.add(id)
        for (const needed of modules.get(id)!.imports) needsOf(needed, found)
        return found
      }

      const put = (ids: Iterable<string>, name: string) => {
        for (const id of ids) files.set(id, name)
      }
      for (const id of starts) put(needsOf(id), 'start')
      for (const [name, path] of Object.entries(steps)) {
        const id = [...modules.keys()].find(id => id.endsWith(path))
        if (!id) throw new Error(`There is no ${path}`)
        put(needsOf(id), name)
      }

      const users = new Map<string, string[]>()
      for (const user of late) for (const id of needsOf(user)) users.set(id, [...(users.get(id) ?? []), user])
      const parts = new Map<string, Part>()
      for (const [id, needing] of users) {
        if (needing.length >= many) {
          files.set(id, 'shared')
          continue
        }
        const key = needing.join()
        const part = parts.get(key) ?? { modules: [], size: 0, users: new Set(needing) }
        part.modules.push(id)
        part.size += modules.get(id)!.size
        parts.set(key, part)
      }
      const joined = new Set(parts.values())
      join(joined, modules)
      const names = new Set<string>()
      for (const { modules: ids } of joined) {
        let name = ids[0]!.match(/([^/]+?)(\.\w+)?$/)![1]!
        while (names.has(name)) name += '_'
        names.add(name)
        put(ids, name)
      }
    },
  }
}
