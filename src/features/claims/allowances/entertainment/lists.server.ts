/*
 * Fetches the choices for a set of claim fields. Fields with flags share one request in which the
 * wanted flags are raised, and the others go through getLists. Both ways run side by side and are
 * merged into one object by field key, with the first error returned beside it.
 */
import { named, record, rowsWith, text } from '#server/read'
import { microService, orNone } from '#server/servers'
import type { ClaimLists } from '../../core/fieldControls'
import { claimMasters } from '../../core/masters'
import { getLists } from '../../core/masters.server'
import type { TypeAndSubType } from '../../core/request'

/** These have a request each; all others come together. */
const singles = ['AccommodationType', 'PaymentId', 'PaymentSource']

/**
 * These win over the flags in claimMasters. Two keys may share a flag, as GSTINOFCOMP and
 * FillGSTINOFCOMP do.
 */
const ownFlags: Record<string, string[] | undefined> = {
  NameOfItem: ['FillNameOfItem'],
  GSTINOFCOMP: ['FillGSTINOFCOMP'],
  FillGSTINOFCOMP: ['FillGSTINOFCOMP'],
  ChildNameEducation: ['FillRelationType'],
}

/**
 * An empty result means that the field cannot be asked for in the joint request; getFieldLists
 * tests the length for this.
 */
const flagsOf = (key: string) => ownFlags[key] ?? claimMasters[key]?.flags ?? []

const flagged = (keys: string[], value: 0 | 1) =>
  Object.fromEntries(keys.flatMap(flagsOf).map(flag => [flag, value]))

const row = record({ Master: text, value: named('ID', text), label: named('Description', text) })

async function fillAllDropDowns(question: TypeAndSubType, keys: string[]): Promise<ClaimLists> {
  // The order of the spreads matters: all known flags are set to 0 first, then the wanted ones to
  // 1. For `['NameOfItem']` FillNameOfItem ends as 1 and FillRelationType as 0.
  const body = {
    ...question,
    ...flagged(Object.keys({ ...claimMasters, ...ownFlags }), 0),
    ...flagged(keys, 1),
  }
  const rows = await microService.post('fillAllDropDowns', body, rowsWith('value', row), orNone)
  // The rows of all lists come mixed, and Master tells them apart. Its name is taken from
  // claimMasters, or else is the field's first flag. A field without matching rows gets an empty
  // list.
  const nameOf = (key: string) => claimMasters[key]?.rows ?? flagsOf(key)[0]
  return Object.fromEntries(keys.map(key => [key, rows.filter(({ Master }) => Master === nameOf(key))]))
}

/** The choices of these fields. Those that came are given also where others failed. */
export async function getFieldLists(question: TypeAndSubType, keys: string[]) {
  const together = keys.filter(key => flagsOf(key).length && !singles.includes(key))
  const alone = keys.filter(key => !together.includes(key))
  const each = Object.entries(getLists(alone, { ...question, travelRules: async () => 0 }, singles))
  // Each single list is wrapped with its own key, so its failure costs that field alone; a failure
  // of the joint request costs all the fields in it.
  const answers = await Promise.allSettled([
    ...each.map(async ([key, list]): Promise<ClaimLists> => ({ [key]: await list })),
    together.length ? fillAllDropDowns(question, together) : {},
  ])
  // A failed answer adds false, which Object.assign ignores. Its fields are then missing from the
  // result, not empty.
  const lists: ClaimLists = Object.assign(
    {},
    ...answers.map(answer => answer.status === 'fulfilled' && answer.value),
  )
  return { lists, error: answers.find(answer => answer.status === 'rejected')?.reason as unknown }
}
