/*
 * Edits the groups, attendance modes and roles of a position in one form. The dataset and the
 * roles are loaded together, and the form is filled only when both have arrived. The loaded data
 * stays in `stored`, which gives the choices to show and, on saving, the ids in their original
 * form. Typing in the mode search only narrows the boxes shown and leaves the ticks alone.
 */
import { html, t } from '#frame/view'
import { tick } from '#ui/field'
import { fold } from '#ui/fold'
import { Form } from '#ui/form'
import { filterMasters, type Master } from '#ui/masterList'
import { searchBox } from '#ui/searchBox'
import { searchField } from '#ui/searchList'
import { Fetched } from '#ui/states'
import { ticked } from '#ui/tickRow'
import { getPositionRoleAndAccess } from '../holder/holder.server'
import {
  chosenGroupId,
  currentGroup,
  currentModes,
  datasetGroups,
  type GroupKind,
  groupKinds,
  modesCaption,
  modesText,
  rolesText,
} from './dataset'
import { type Dataset, getPositionDataset, updatePositionGroups } from './edit.server'
import type { EditSet } from './editSet'

/**
 * Each group is optional and kept under its kind's id, so the form can be read and bound by
 * `kind.id`.
 */
interface Values extends Partial<Record<GroupKind['id'], Master>> {
  modes: string[]
  modeSearch: string
  roles: string[]
}

/** The position's groups, attendance modes and roles. They are saved together, so all start from what is stored. */
export const loadEditPositionAttribute: EditSet = (host, { positionCode }) => {
  const form = new Form<Values>(host, { modes: [], modeSearch: '', roles: [] })
  const stored = new Fetched(host, async () => {
    // If either call fails nothing is filled in, so the form cannot start with, say, the groups
    // but no roles, which a save would then send as none.
    const [dataset, roles] = await Promise.all([
      getPositionDataset(positionCode),
      getPositionRoleAndAccess(positionCode),
    ])
    // A kind without a stored group gets undefined. Only the roles already held start ticked,
    // while `stored` keeps the full list for the boxes.
    form.reset({
      ...Object.fromEntries(groupKinds.map(kind => [kind.id, currentGroup(dataset, kind)])),
      modes: currentModes(dataset).sort(),
      roles: roles
        .filter(({ isHeld }) => isHeld)
        .map(({ id }) => id)
        .sort(),
    })
    return { dataset, roles }
  })

  const groupField = (dataset: Dataset, kind: GroupKind) =>
    searchField({
      label: form.values[kind.id] ? t(kind.groupCode) : kind.placeholder,
      // The choices are already loaded and are filtered here, which is why the field needs neither
      // a least length nor a delay.
      choices: async typed => filterMasters(datasetGroups(dataset, kind), typed),
      leastLength: 0,
      delay: 0,
      ...form.bind(kind.id),
    })

  const box = (list: 'modes' | 'roles', id: string, label: string) =>
    tick({
      label: label || id,
      isOn: form.values[list].includes(id),
      // Reads the list from the form at the time of the tick, so ticks made since the last render
      // are not lost.
      onChange: isOn => form.set({ [list]: ticked(form.values[list], id, isOn) }),
    })

  // The caption names all chosen modes, even those the search hides at the moment.
  function modeBoxes({ listAttendanceMode }: Dataset) {
    const { modes, modeSearch } = form.values
    const all = listAttendanceMode.map(({ id, modeDescription, searched }) => ({
      value: id,
      label: modeDescription || id,
      searched,
    }))
    // Labels come from the offered modes, so a stored mode that is not offered has no name in the
    // caption, though it stays in the form and is sent.
    const chosen = all.filter(({ value }) => modes.includes(value)).map(({ label }) => label)
    return html`
      <p class="box mb-2 ${chosen.length > 3 ? 'small' : ''}" role="status">${modesCaption(chosen)}</p>
      ${searchBox({ label: t('Search modes'), text: modeSearch, onInput: text => form.preset({ modeSearch: text }) })}
      ${filterMasters(all, modeSearch).map(({ value, label }) => box('modes', value, label))}`
  }

  // Sends all three parts at once, including those nobody touched, because they share one call.
  function onUpdateLeaveGroup() {
    const { modes, roles } = form.values
    // Relies on the dataset having loaded, which `isReady` tells.
    const { dataset, roles: all } = stored.value!
    // Puts the roles in the order of the loaded list, not of the ticks: with A, B and C loaded,
    // ticking C and then A sends A, C.
    const inOrder = all.map(({ id }) => id).filter(id => roles.includes(id))
    // A group that was cleared or never set becomes '' here.
    const chosen = (id: GroupKind['id']) => chosenGroupId(dataset, id, form.values[id])
    return updatePositionGroups({
      PositionCode: positionCode,
      attendanceGroupID: chosen('attendanceGroupId'),
      leaveGroupID: chosen('leaveGroupId'),
      calendarGroupID: chosen('calendarGroupId'),
      // The server may not tell the present ones, which stay where nothing is chosen.
      attendanceMode: modes.length || currentModes(dataset).length ? modesText(modes) : undefined,
      xmlString: rolesText(positionCode, inOrder),
    })
  }

  return {
    // True once both answers are in, even if they list nothing, since groups, modes and roles may
    // all be empty.
    isReady: () => !!stored.value,
    show: () =>
      stored.show(
        ({ dataset, roles }) => html`
          <div class="form">${groupKinds.map(kind => groupField(dataset, kind))}</div>
          ${fold(t('Attendance modes'), modeBoxes(dataset))}
          ${fold(
            t('Roles'),
            roles.map(({ id, name }) => box('roles', id, name)),
          )}`,
      ),
    save: onUpdateLeaveGroup,
    savedText: 'Position dataset successfully saved',
  }
}
