import type { ChecklistLine } from '../separation.server'

export interface Group {
  name: string
  /** Of its first line. */
  approver: string
  data: ChecklistLine[]
}

/** One group for each category, where its first line stood. */
export function checklistGroups(lines: ChecklistLine[]): Group[] {
  const groups = new Map<string, Group>()
  for (const line of lines) {
    const { category: name, approverName: approver } = line
    if (!groups.has(name)) groups.set(name, { name, approver, data: [] })
    groups.get(name)!.data.push(line)
  }
  return [...groups.values()]
}
