/*
 * Draws a goal sheet as a row of tiles above one card for each perspective. The container decides
 * what is offered: adding needs a sheet that is not read-only, and the decision buttons appear
 * only while `isDeciding` holds. Taps on the cards go to `addGoal`, `openGoal` and `decisions`,
 * which come from `SheetPage`.
 */
import { saveAndOpen } from '#device/files'
import { showPopup } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, t } from '#frame/view'
import { fitted } from '#ui/tiles'
import { type Container, isReadOnly } from '../shared/container'
import { perspectiveCard } from '../shared/perspectiveCard'
import type { PmsSheet } from '../shared/sheet'
import { isDeciding } from './finalAction'
import { pmsDownloadGoalSheet } from './goals.server'
import { SheetPage } from './sheetPage'

async function downloadGoalSheet(container: Container) {
  const { FilePath, FileName } = await pmsDownloadGoalSheet(container)
  // `||` also catches an empty name, which `??` would let through, so the saved file has a name
  // either way.
  await saveAndOpen({ address: FilePath, name: FileName || 'GoalSheet.pdf' })
}

/** A goal sheet as the panels open it. */
export default class GoalsList extends SheetPage {
  /**
   * `PmsAddEditGoalLayout` gives its own pair of names here, which keeps the two ways into a sheet
   * apart.
   */
  protected readonly list = 'newGoalPanel'
  protected readonly editor = 'newPMSCreateGoal'

  /**
   * Shown, for one, when an approver taps Submit before deciding on the goals. The board's page
   * opens a popup for this instead of a toast.
   */
  protected tellToActFirst() {
    toastAlert(t('Please perform action on goals before submit workflow'), 3500)
  }

  protected content(container: Container, { Perspectives }: PmsSheet) {
    // Steers three things that must agree: the add tile, the number of columns (3 with that tile,
    // 2 without) and the add button of each card.
    const canAdd = !isReadOnly(container)
    return html`
      <div class="tiles" ${fitted} style="--columns: ${canAdd ? 3 : 2}">
        ${
          canAdd
            ? html`<button class="tile border-0" @click=${() => this.addGoal()}>
                <i class="bi bi-plus-circle"></i>${t('Add goal')}
              </button>`
            : nothing
        }
        <button class="tile border-0" @click=${() => showPopup('pmsManagerGoals', { container })}>
          <i class="bi bi-person-up"></i>${t("Manager's goals")}
        </button>
        <button class="tile border-0" @click=${() => downloadGoalSheet(container)}>
          <i class="bi bi-download"></i>${t('Download')}
        </button>
      </div>
      ${Perspectives.map(perspective =>
        perspectiveCard(perspective, {
          onAdd: canAdd ? () => this.addGoal(perspective) : undefined,
          onOpen: goal => this.openGoal(perspective, goal),
          actions: isDeciding(container) ? goal => this.decisions(container, goal) : undefined,
        }),
      )}`
  }
}
