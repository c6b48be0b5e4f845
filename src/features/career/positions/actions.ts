/*
 * Builds the quick actions of one position. Each pairs a label and an icon with a `run` that opens
 * a popup or starts the transfer, and passes on its result.
 */
import { t } from '#base/translate'
import type { QuickAction } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { icon } from '#ui/icon'
import { type EditSetName, editSetTitles } from './edit/editSet'
import type { Position } from './positions.server'
import { transferEmployee } from './transfer/transferEmployee'

/** What can be done with a position. An action that has changed something gives true. */
export function positionActions(position: Position): QuickAction[] {
  const { positionCode, holderCode: employeeCode } = position
  // One popup serves the edits: the set's name gives the label and also goes along as
  // firstActiveSetEdit.
  const edit = (firstActiveSetEdit: EditSetName) => ({
    label: t(editSetTitles[firstActiveSetEdit]),
    icon: icon('pencil'),
    run: () => showPopup('positionCodeEmployeeEditDetails', { position, firstActiveSetEdit }),
  })
  const details = {
    label: t('Details'),
    icon: icon('person-vcard'),
    run: () => showPopup('positionCodeEmployeeDetails', { position }),
  }
  const transfer = {
    label: t('Transfer or promotion'),
    icon: icon('shuffle'),
    run: () => transferEmployee({ positionCode, employeeCode }),
  }
  // The last two actions concern the holder, so they need an employee code. A vacant position gets
  // four actions, a held one six.
  return [
    details,
    edit('PositionAttribute'),
    edit('ApprovalPath'),
    edit('PositionDataset'),
    ...(employeeCode ? [edit('EmployeeAttributeDataset'), transfer] : []),
  ]
}
