import { isRefusal, refused } from '#server/errors'
import { count, first, inside, map, named, record, rowsWith, text, yes } from '#server/read'
import { needed, reasonIn } from '#server/reason'
import { coreService } from '#server/servers'
import type { Choice } from '#ui/choices'
import { amount } from '#ui/money'
import { type ClaimListQuestion, claimMasters, dropDownBody, type SingleMaster } from './masters'
import type { TypeAndSubType } from './request'

function choicesIn({ id, label, table }: Omit<SingleMaster, 'key'>) {
  const rows = rowsWith('value', record({ value: named(id, text), label: named(label, text) }))
  return map(record({ rows: named(table ?? 'Table1', rows) }), (reply): Choice[] => reply.rows)
}

const outcome = record({ Code: count, Message: text })

/** What comes without rows is refused where the server says why, or by its code. */
const choicesAtAnyCode = (master: SingleMaster) => (reply: unknown) => {
  const choices = choicesIn(master)(reply)
  const { Code, Message } = outcome(reply)
  if (!choices.length && (Code > 1 || (!Code && reasonIn(Message)))) throw refused(Message)
  return choices
}

async function getMaster(master: SingleMaster, question: ClaimListQuestion) {
  const body = (await master.body?.(question)) ?? {}
  return master.holdsAtAnyCode
    ? coreService.post(master.key, body, choicesAtAnyCode(master), { quiet: true, anyCode: true })
    : coreService.post(master.key, body, choicesIn(master), master.asked ?? needed)
}

/** The rows of all lists that were asked for; each names its list's flag. */
const dropDownRow = record({ Master: text, value: named('ID', text), label: named('Description', text) })

const fillAllDropDowns = (question: TypeAndSubType, keys: string[]) =>
  coreService.post(
    'fillAllDropDowns',
    dropDownBody(question, keys),
    record({ Table1: rowsWith('value', dropDownRow) }),
    needed,
  )

/** Of the lists that can be had in both ways: all in one request, or those of these fields each by its own. */
export type MasterSource = 'combined' | string[]

/** The choices of those fields that have a master, by their keys. Each list fails alone, unless they come together. */
export function getLists(keys: string[], question: ClaimListQuestion, source: MasterSource) {
  const isSingle = (key: string) =>
    !!claimMasters[key]?.single &&
    (!claimMasters[key].flags || (source !== 'combined' && source.includes(key)))
  const singles = new Map<SingleMaster, Promise<Choice[]>>()
  let combined: ReturnType<typeof fillAllDropDowns> | undefined

  function getSingle(single: SingleMaster) {
    if (!singles.has(single)) singles.set(single, getMaster(single, question))
    return singles.get(single)!
  }

  async function getList(key: string): Promise<Choice[]> {
    const { single, flags, rows = flags?.[0] } = claimMasters[key]!
    if (single && isSingle(key)) return getSingle(single)
    combined ??= fillAllDropDowns(
      question,
      keys.filter(other => !isSingle(other)),
    )
    const all = await combined.catch(error => {
      if (single && isRefusal(error)) return { Table1: [] }
      throw error
    })
    const choices = all.Table1.filter(({ Master }) => Master === rows)
    // Not every server sends each list with the others.
    return single && !choices.length ? getSingle(single) : choices
  }

  return Object.fromEntries(keys.filter(key => claimMasters[key]).map(key => [key, getList(key)]))
}

export const GetTravelClass = (TravelModeID: string) =>
  coreService.post(
    'claim_travel_class_master',
    { TravelModeID },
    choicesIn({ id: 'TravelClassID', label: 'TravelClassDesc' }),
    needed,
  )

/** What a travel mode pays for each unit of distance; `IsFuelRate` is off where its amount is typed. */
export const GetFuelRate = (question: TypeAndSubType & { TravelModeID: string; CombinationID: number }) =>
  coreService.post(
    'claim_get_fuel_rate',
    question,
    inside('Table1', first(record({ IsFuelRate: yes, FuelRate: amount }))),
    { zeroIsNone: true },
  )
