/*
 * Edits who approves what for a position, by module and by level. The stored path is loaded once
 * and split in two: the subjects to show stay in `path`, while the approvers go into the form as
 * one flat list. Each level filters its own entries out of that list, and a choice replaces just
 * those. Saving sends the whole list, so untouched levels go back as they came.
 */
import { html, nothing, t } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { fold } from '#ui/fold'
import { Form } from '#ui/form'
import { searchSeveral } from '#ui/searchList'
import { Fetched } from '#ui/states'
import { approvalLevels } from '../holder/holder.server'
import { type HolderEntry, otherHolders } from '../holderChoices'
import {
  type ApprovalPath,
  getPositionApprovalPath,
  type PathEntry,
  savePositionApprovalPath,
} from './edit.server'
import type { EditSet } from './editSet'

/** A module, or one of its sub-types: what has approvers of its own. */
interface Subject {
  name: string
  moduleCode: string
  claimtypeid?: Id
}

/**
 * A module with sub-types gives one subject for each of them and none for itself; a module without
 * gives a single one. "Claims" with the sub-types Travel and Food becomes "Claims: Travel" and
 * "Claims: Food".
 */
const subjectsOf = ({ modules, subTypes }: ApprovalPath) =>
  modules.flatMap(({ screenCode: moduleCode, screenName }): Subject[] => {
    const name = screenName || moduleCode
    const own = subTypes.filter(({ module }) => module === moduleCode)
    return own.length
      ? own.map(({ typeId, typeName }) => ({
          name: `${name}: ${typeName || typeId}`,
          moduleCode,
          claimtypeid: typeId,
        }))
      : [{ name, moduleCode }]
  })

/**
 * Tells whether an entry belongs to a subject at a level. A subject without a `claimtypeid` takes
 * the module's entries whatever type they carry. The ids go through `isSameId` rather than a
 * strict comparison.
 */
const isAt =
  ({ moduleCode, claimtypeid }: Subject, level: number) =>
  (entry: PathEntry) =>
    entry.moduleCode === moduleCode &&
    entry.levelid === level &&
    (!claimtypeid || isSameId(entry.claimtypeid, claimtypeid))

const approverLine = ({ positioncode, mgrname, employeecode }: PathEntry) =>
  `${positioncode}-${mgrname}(${employeecode})`

/**
 * Turns a stored entry into what the search field shows as chosen; `choose` makes the way back,
 * from `value`, `label` and `employeeCode`.
 */
const asChoice = ({ positioncode, mgrname, employeecode }: PathEntry): HolderEntry => ({
  value: positioncode,
  label: mgrname,
  detail: '',
  employeeCode: employeecode,
})

/** The approvers of each module, level by level. A tap on a level opens its field. */
export const approvalPathEdit: EditSet = (host, { positionCode }) => {
  // `openLevel` holds the key of the one open level, or '' for none, so opening a level closes the
  // one before it.
  const form = new Form(host, { approvers: [] as PathEntry[], openLevel: '' })
  const choices = otherHolders(positionCode)
  // Resetting the form here makes the stored approvers its starting point, before the first level
  // is drawn.
  const path = new Fetched(host, async () => {
    const stored = await getPositionApprovalPath(positionCode)
    form.reset({ approvers: stored.approvers })
    return subjectsOf(stored)
  })

  // Replaces the approvers of one level. `holders` is the field's full new choice, so an empty
  // list clears the level.
  function choose(subject: Subject, levelid: number, holders: HolderEntry[]) {
    // Everything that is not at this level has to be carried over, because the form keeps all
    // modules and levels in one list and saving sends it whole.
    const others = form.values.approvers.filter(entry => !isAt(subject, levelid)(entry))
    const chosen = holders.map(({ value, label, employeeCode }) => ({
      moduleCode: subject.moduleCode,
      claimtypeid: subject.claimtypeid ?? '',
      levelid,
      empPositionCode: positionCode,
      positioncode: value,
      mgrname: label,
      employeecode: employeeCode,
    }))
    form.set({ approvers: [...others, ...chosen] })
  }

  function levelRow(subject: Subject, level: number) {
    const approvers = form.values.approvers.filter(isAt(subject, level))
    const name = `${t('Level')} ${level}`
    // The subject's name is part of the key, since each module has the same level numbers; the key
    // also marks the field in the form.
    const key = `${subject.name} ${level}`
    const isOpen = form.values.openLevel === key
    // A function, so that the search field is built only for the level that is open.
    const field = () =>
      searchSeveral({
        ...form.mark(key),
        label: t('Approver'),
        choices,
        leastLength: 0,
        value: approvers.map(asChoice),
        onChange: holders => choose(subject, level, holders),
      })
    return html`
      <button
        class="list-group-item list-group-item-action px-0"
        aria-expanded=${isOpen}
        @click=${() => form.preset({ openLevel: isOpen ? '' : key })}
      >
        <span>
          <small>${name}</small>
          ${approvers.length ? approvers.map(entry => html`<b>${approverLine(entry)}</b>`) : html`<b>-</b>`}
        </span>
        ${isOpen ? html`<i class="bi bi-chevron-up"></i>` : html`<i class="bi bi-pencil"></i>`}
      </button>
      ${isOpen ? html`<div class="pb-2">${field()}</div>` : nothing}`
  }

  const subjectPart = (subject: Subject) =>
    fold(
      subject.name,
      html`<div class="list-group" role="group" aria-label=${subject.name}>
        ${approvalLevels.map(level => levelRow(subject, level))}
      </div>`,
    )

  return {
    // An empty list of modules counts as not ready, just like a path that has not loaded.
    isReady: () => !!path.value?.length,
    show: () =>
      path.show(subjects => html`${subjects.map(subjectPart)}`, {
        empty: { title: t('No modules are set up') },
      }),
    // Reads the form at the time of saving, with the changes of all levels in it.
    save: () => savePositionApprovalPath(positionCode, form.values.approvers),
    savedText: 'Approval path successfully saved',
  }
}
