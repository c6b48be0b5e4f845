/*
 * Shows one edit set of a position in a sheet and saves it. The chosen set is a function, called
 * once with this view and the position; the object it returns draws the body, says when saving is
 * possible and does the saving. Success and refusal are both told in an alert, and the popup stays
 * open after either, so several saves can follow each other before it closes.
 */
import { alert, mayDiscard } from '#frame/popups'
import { html, t, View } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { sendAll } from '#ui/sending'
import { sheet } from '#ui/sheet'
import { positionLine } from '../pieces'
import type { Position } from '../positions.server'
import { approvalPathEdit } from './approvalPathEdit'
import { ediEmpAttDataset, editPosAtt } from './attributesEdit'
import { loadEditPositionAttribute } from './datasetEdit'
import { type EditSet, type EditSetName, editSetTitles } from './editSet'

const sets: Record<EditSetName, EditSet> = {
  PositionAttribute: editPosAtt,
  ApprovalPath: approvalPathEdit,
  EmployeeAttributeDataset: ediEmpAttDataset,
  PositionDataset: loadEditPositionAttribute,
}

interface Options {
  position: Position
  firstActiveSetEdit: EditSetName
}

/** Edits one set of a position's data; gives true where something was saved. */
export default class PositionCodeEmployeeEditDetails extends View<Options, boolean> {
  override className = 'h-100'
  private set!: ReturnType<EditSet>
  private hasSaved = false

  protected override willUpdate() {
    // This runs before each render. Without `??=` each would start a new set in place of the one
    // being edited.
    this.set ??= sets[this.options.firstActiveSetEdit](this, this.options.position)
  }

  override async close() {
    // Before a save, closing gives no result. After one it must give true, so this asks about
    // unsaved changes itself and then closes with that value.
    if (!this.hasSaved) super.close()
    else if (await mayDiscard(this)) super.close(true)
  }

  private save = async () => {
    const { isSaved, message } = await sendAll(this, this.set.save)
    if (!isSaved)
      return alert({ title: t('Error'), message: t(message || somethingWrong), btnText: t('Retry') })
    // Stays true for good: if a later save is refused, the earlier one still has to be reported on
    // closing.
    this.hasSaved = true
    return alert({ title: t('Success'), message: t(this.set.savedText), btnText: t('Close') })
  }

  override render() {
    return sheet(this, {
      title: t(editSetTitles[this.options.firstActiveSetEdit]),
      body: html`<div class="item px-0 pt-0">${positionLine(this.options.position)}</div>
        ${this.set.show()}`,
      foot: html`<button class="btn btn-primary w-100" ?disabled=${!this.set.isReady()} @click=${this.save}>
        ${t('Save')}
      </button>`,
    })
  }
}
