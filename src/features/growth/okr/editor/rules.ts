/*
 * Keeps the rules of the objective form apart from its page: the first values, the date bounds,
 * the rows of each type, the faults and the record to send. They start from an Editing, whose mode
 * says whether there is a parent, a stored objective or neither. Faults and record also take the
 * rows from rowsOf, so a hidden row is neither demanded nor sent. Both go back to the values with
 * which the form opened, to tell what the user changed.
 */
import { type Day, endOfMonth, isDay, today, writeDay } from '#base/days'
import { getEmployeeName } from '#base/identity'
import { t } from '#base/translate'
import { type Id, isSameId } from '#server/read'
import type { Choice } from '#ui/choices'
import { dayName } from '#ui/dayName'
import type { ListKind, Okr } from '../okr.server'
import { ownerOf } from '../parts'
import type { OkrType, WrittenOkr } from './editor.server'

/** What the editor was opened for. */
export type Editing =
  | { mode: 'objective'; fromDate: Day }
  | { mode: 'keyResult' | 'subKeyResult'; parent: Okr }
  | { mode: 'edit'; okr: Okr }

export const titles: Record<Editing['mode'], string> = {
  objective: 'Create objective',
  keyResult: 'Add key result',
  subKeyResult: 'Add key result',
  edit: 'Edit objective',
}

/** The id 0 is none. */
export interface Alignment {
  id: Id
  title: string
  /** The type for which the user chose it. */
  chosenFor?: string
}

/**
 * The type and the organization are held as text, and an empty text means that nothing is chosen.
 * A start or end is empty until there is a day.
 */
export interface ObjectiveValues {
  type: string
  title: string
  description: string
  start: Day
  end: Day
  team?: Choice
  organization: string
  isPrivate: boolean
  alignment: Alignment
}

export const unaligned: Alignment = { id: 0, title: '' }

export const emptyObjective: ObjectiveValues = {
  type: '',
  title: '',
  description: '',
  start: '',
  end: '',
  organization: '',
  isPrivate: false,
  alignment: unaligned,
}

export const editedOf = (editing: Editing) => (editing.mode === 'edit' ? editing.okr : undefined)

export function firstValues(editing: Editing): ObjectiveValues {
  if (editing.mode === 'objective') {
    const { fromDate: start } = editing
    // Covers three calendar months when the start is the first of a month: 2026-10-01 runs to
    // 2026-12-31.
    return { ...emptyObjective, start, end: endOfMonth(start, 2) }
  }
  // Both kinds of key result begin with their parent's dates and aligned to it, but with no type.
  // A parent without dates leaves them empty.
  if (editing.mode !== 'edit') {
    const {
      id,
      shortDescription: title,
      actualStartTime: start = '',
      actualEndTime: end = '',
    } = editing.parent
    return { ...emptyObjective, start, end, alignment: { id, title } }
  }
  const { okr } = editing
  // A missing type, or a type 0, becomes an empty text. A team known only by its name gets an
  // empty value: that fills the row and passes the check, yet writtenObjective sends no teamId for
  // it.
  return {
    type: String(okr.okrType || ''),
    title: okr.shortDescription,
    description: okr.longDescription,
    start: okr.actualStartTime ?? '',
    end: okr.actualEndTime ?? '',
    team: okr.teamName || okr.teamId ? { value: okr.teamId ?? '', label: okr.teamName } : undefined,
    organization: String(okr.organizationId ?? ''),
    isPrivate: okr.isPrivate,
    alignment: { id: okr.parentId, title: okr.parentOkr },
  }
}

/** What was chosen for another type doesn't count. */
export const alignmentOf = (
  { alignment, type }: Pick<ObjectiveValues, 'alignment' | 'type'>,
  editing: Editing,
) => (alignment.chosenFor && alignment.chosenFor !== type ? firstValues(editing).alignment : alignment)

/** The earliest start and the latest end. */
export function dateBounds(editing: Editing, day = today()): { min: Day; max?: Day } {
  if (editing.mode === 'objective') return { min: editing.fromDate }
  // An edit is bounded by its own stored dates, a key result by those of its parent. A missing
  // start falls back on the given day, and a missing end leaves the end open.
  const { actualStartTime, actualEndTime, parentId } = editing.mode === 'edit' ? editing.okr : editing.parent
  return {
    min: actualStartTime ?? day,
    max: editing.mode === 'edit' && !parentId ? undefined : actualEndTime,
  }
}

const organizationType = 8

/** For a stored type that the user's role isn't offered. */
export const knownTypes: OkrType[] = [
  { id: organizationType, code: 'organization', description: 'Organization' },
  { id: 9, code: 'team', description: 'Team' },
  { id: 10, code: 'individual', description: 'Individual' },
]

export type ObjectiveRow = 'team' | 'owner' | 'organization' | 'private' | 'alignment'

/**
 * The keys are in lower case because rowsOf lowers the code before it looks. The order within a
 * list is the order on the form.
 */
const rowsByCode = new Map<string, ObjectiveRow[]>([
  ['team', ['team', 'alignment']],
  ['organization', ['organization', 'private']],
])

/** The rows of the form that depend on the type. */
export function rowsOf(editing: Editing, type?: OkrType): ObjectiveRow[] {
  // Before a type is chosen, a key result already shows what it will be aligned to, and the others
  // show no row of their own.
  if (!type) return 'parent' in editing ? ['alignment'] : []
  // A code that the map doesn't know is treated as an individual's, with owner and alignment.
  return rowsByCode.get(type.code.toLowerCase()) ?? ['owner', 'alignment']
}

/** The list in which a new objective stands. */
export const listOf = (rows: ObjectiveRow[]): ListKind =>
  rows.includes('team') ? 'teamokr' : rows.includes('organization') ? 'orgokr' : 'myokr'

/** The objective belongs to one already, though the server doesn't say to which. */
export const keepsOrganization = (editing: Editing) => {
  const edited = editedOf(editing)
  // Lets an edit of type 8 be saved with no organization chosen. The id is then left out of the
  // request, not sent as empty.
  return edited?.okrType === organizationType && !edited.organizationId
}

export function okrFaults(
  { type, title, start, end, team, organization }: ObjectiveValues,
  editing: Editing,
  rows: ObjectiveRow[],
) {
  const { min, max } = dateBounds(editing)
  const stored = firstValues(editing)
  // New means different from the first values, and not from empty. The dates that a new form
  // brings along therefore aren't held against the bounds until they are changed.
  const [isNewStart, isNewEnd] = [start !== stored.start, end !== stored.end]
  // Gives the first message that applies, else something falsy. Days compare as text: with a min
  // of 2026-11-02, the start 2026-11-01 is too early. Without a max no end is too late.
  const outside = (day: Day) =>
    (day < min && t('The earliest date is {date}.', { date: dayName(min) })) ||
    (max && day > max && t('The latest date is {date}.', { date: dayName(max) }))
  // An entry that is false or undefined means no fault. The order of the days is judged if either
  // of them changed, and reported at the end date, but a breach of the bounds is told first.
  return {
    type: !type && 'Please choose a type.',
    team: rows.includes('team') && !team && 'Please choose a team.',
    organization:
      rows.includes('organization') &&
      !organization &&
      !keepsOrganization(editing) &&
      'Please choose an organization.',
    title: !title.trim() && 'Please enter a title.',
    // Days that stand on record are not judged anew.
    start: isDay(start) ? isNewStart && outside(start) : 'Please choose a start date.',
    end: isDay(end)
      ? (isNewEnd && outside(end)) ||
        ((isNewStart || isNewEnd) && end <= start && 'The end date must be after the start date.')
      : 'Please choose an end date.',
  }
}

/** A day that was not chosen anew keeps the time with which it came. */
const sentDay = (day: Day, before?: Day, asCame?: string) =>
  day === before && asCame ? asCame : writeDay(day, 'YYYY-MM-DDT00:00:00')

/** What stands in a hidden row doesn't count, and an edit keeps the owner. */
export function writtenObjective(
  values: Omit<ObjectiveValues, 'organization'> & { organization: Id },
  editing: Editing,
  rows: ObjectiveRow[],
  ownCode: string,
): WrittenOkr {
  const edited = editedOf(editing)
  // With the alignment row hidden, the parent is the one the form opened with: 0 for a new
  // objective, the stored parent for an edit.
  const { id: parentId } = rows.includes('alignment')
    ? alignmentOf(values, editing)
    : firstValues(editing).alignment
  // An untouched day of an edit goes out with its stored time, and a new one as midnight, such as
  // 2026-11-02T00:00:00. Empty team and organization ids become undefined, and a hidden private
  // row sends false. A key result that the user aligned to something other than its parent goes
  // out with isKeyResult false.
  return {
    id: edited?.id,
    okrType: Number(values.type),
    shortDescription: values.title.trim(),
    longDescription: values.description.trim(),
    actualStartTime: sentDay(values.start, edited?.actualStartTime, edited?.sentStart),
    actualEndTime: sentDay(values.end, edited?.actualEndTime, edited?.sentEnd),
    ownerCode: edited ? edited.ownerCode : ownCode,
    teamId: (rows.includes('team') && values.team?.value) || undefined,
    organizationId: (rows.includes('organization') && values.organization) || undefined,
    isPrivate: rows.includes('private') && values.isPrivate,
    parentId,
    isKeyResult: 'parent' in editing && isSameId(editing.parent.id, parentId),
  }
}

/** An objective is never aligned to itself or to what lies beneath it. Those of others, which most serve, come first. */
export function alignable(candidates: Okr[], edited?: Okr) {
  // The ids are kept as text, so that 5 and '5' count as one.
  const barred = new Set<string>()
  const bar = ({ id, okRs }: Okr) => {
    // An objective can be met twice, both in okRs and among the candidates. Stopping at a known id
    // also ends the walk if the parents form a loop.
    if (barred.has(String(id))) return
    barred.add(String(id))
    // Children are looked for in the nested okRs and by parentId in the flat list, as a candidate
    // may be linked in only one of the two ways.
    for (const child of [...okRs, ...candidates.filter(({ parentId }) => isSameId(parentId, id))]) bar(child)
  }
  if (edited) bar(edited)
  // Gives 1 for the user's own and 0 for others, so the own ones sort last. The sort is stable, so
  // within each group the fetched order stays. Owners are compared by name, not by code.
  const isOwn = (okr: Okr) => Number(ownerOf(okr) === getEmployeeName())
  return candidates
    .filter(({ id }) => !barred.has(String(id)))
    .toSorted((one, other) => isOwn(one) - isOwn(other))
}
