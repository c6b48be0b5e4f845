import { list, map, number, optional, type Read, record, text } from '#server/read'
import { microService, orNone } from '#server/servers'

/** Two people of the same name can be told apart. */
function withCodes(people: { value: string; name: string }[]) {
  const counts = new Map<string, number>()
  for (const { name } of people) counts.set(name, (counts.get(name) ?? 0) + 1)
  return people.map(({ value, name }) => ({
    value,
    name: counts.get(name)! > 1 ? `${name} (${value})` : name,
  }))
}

const approverLevel = record({
  /** 1, 2 or 3. */
  level: map(number, level => ([1, 2, 3] as const).find(known => known === level) ?? 1),
  /** Who decides where the employee chooses nobody; absent where the level is left out then. */
  usual: optional(text),
  /** Whom the employee may choose; `value` is what the server wants to receive. */
  approvers: map(list(record({ value: text, name: text })), all =>
    withCodes(all.filter(({ value }) => value)),
  ),
})
export type ApproverLevel = Read<typeof approverLevel>

const levels = map(list(approverLevel), all =>
  all.filter(({ usual, approvers }) => usual || approvers.length),
)

/** The kind of request, as the approvals know it. */
export interface ApproverQuestion {
  module: 'LMS' | 'TNA'
  subModule: string
}

export const getApproverListForSelection = (question: ApproverQuestion) =>
  microService.get('getApproverListForSelection', question, levels, orNone)
