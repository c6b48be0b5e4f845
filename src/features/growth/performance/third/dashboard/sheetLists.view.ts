/*
 * Shows the chosen cycle's goal sheets under a pending or a completed tab and, beneath the pending
 * ones, the other cycles in which sheets wait. The tab is the key of the loaded rows, while the
 * cycle is read from the session during the load, so a change of cycle needs a load of its own.
 * The counts for other cycles come from the options or, without them, are asked for once the
 * pending rows are there. A tapped row goes to `openRow` with the view's signal.
 */
import { sessionVars } from '#base/vars'
import { html, nothing, state, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { section } from '#ui/section'
import { tabs } from '#ui/tabs'
import { closeContainer } from '../../shared/container'
import { containerCard } from '../../shared/containerCard'
import { pmsV3getPolicyDetails } from '../../shared/pms.server'
import { choosePolicy, type PmsPolicy } from '../../shared/policies'
import type { SheetRow } from '../openSheet'
import { openRow, rowsOf, type WaitingCycle, waitingElsewhere } from './sheetRows'

interface Options {
  onCycle?: (assessmentYearId: string) => void
  /** What waits in other cycles, from a page that has asked for it. */
  elsewhere?: WaitingCycle[]
}

/** The chosen cycle's goal sheets that wait for the user, and those that they are done with. */
export default class SheetLists extends View<Options> {
  @state() private tab: keyof typeof rowsOf = 'pendingGoalsView'
  private rows = new Following(
    this,
    () => this.tab,
    async (tab): Promise<SheetRow[]> => {
      // The cycle is read after this wait and not before it, so the load uses the one that is
      // chosen by then. Without a chosen cycle the list is empty and no sheets are asked for.
      await pmsV3getPolicyDetails()
      const cycle = sessionVars.pmsSelectedPolicy
      return cycle ? rowsOf[tab](cycle) : []
    },
  )

  /**
   * The key is the array of pending rows itself, so the question follows those rows. An empty
   * array is truthy too: a cycle with nothing pending still leads to a look at the others.
   */
  private elsewhere = new Following(
    this,
    () => !this.options.elsewhere && this.tab === 'pendingGoalsView' && this.rows.value,
    waitingElsewhere,
  )

  override init() {
    closeContainer()
  }

  /**
   * With `onCycle` the page takes over, and nothing is chosen or loaded here. Otherwise the rows
   * must be told to load, because their key, the tab, stays the same.
   */
  private changeCycle({ AssessmentYearId }: PmsPolicy) {
    if (this.options.onCycle) return this.options.onCycle(AssessmentYearId)
    choosePolicy(AssessmentYearId)
    this.rows.loadAnew()
  }

  private otherCycles() {
    // An empty array from the options counts as an answer, as `??` passes over only null and
    // undefined. The tab is tested as well, since counts from the options are there on the
    // completed tab too.
    const waiting = this.options.elsewhere ?? this.elsewhere.value
    if (!waiting?.length || this.tab !== 'pendingGoalsView') return nothing
    return section(
      { title: t('Waiting in other cycles') },
      html`<div class="list-group">
        ${waiting.map(
          ({
            policy,
            count,
          }) => html`<button class="list-group-item list-group-item-action" @click=${() => this.changeCycle(policy)}>
            <span><b>${policy.PolicyName}</b></span><span class="count">${count}</span><i class="bi bi-chevron-right"></i>
          </button>`,
        )}
      </div>`,
    )
  }

  override render() {
    const isPending = this.tab === 'pendingGoalsView'
    return html`
      ${tabs({
        label: t('Goal sheets'),
        value: this.tab,
        choices: [
          { value: 'pendingGoalsView', label: t('Pending') },
          { value: 'completedGoalsView', label: t('Completed') },
        ],
        onChange: tab => {
          // Who taps it again wants to see what others have sent meanwhile.
          if (tab === this.tab) this.rows.load()
          this.tab = tab
        },
      })}
      ${this.rows.show(
        rows => html`<div class="stack">
          ${rows.map(row => containerCard(row, { onOpen: () => openRow(row, this.signal) }))}
        </div>`,
        {
          empty: {
            title: t(isPending ? 'Nothing is waiting for you in this cycle' : 'Nothing completed yet'),
            text: t("This cycle's goal sheets appear here."),
          },
        },
      )}
      ${this.otherCycles()}`
  }
}
