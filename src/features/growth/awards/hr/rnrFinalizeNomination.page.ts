/*
 * Splits an award's nominations into the finalized ones and all others, and offers HR the actions
 * each one allows. actionsOf picks these from the nomination's state and the moderation switch.
 * Finalizing asks first, then sends and fetches the history again, from which both tabs are
 * filled. Once mayPublish holds, the publish button of the base class appears.
 */
import { confirm } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, state, t } from '#frame/view'
import { tabs } from '#ui/tabs'
import { hrActions, nominationInWords, toastDone } from '../nomination/decide'
import { type AwardNomination, isIn, nominationsOf, waitsForHR } from '../nominations'
import { type AwardAction, nominationCards } from '../rows'
import { finalizeNominee } from './hr.server'
import { HRAwardPage } from './hrAwardPage'

/** HR finalises what has passed the last level; as a moderator HR may reject it instead. */
export default class RnrFinalizeNomination extends HRAwardPage {
  @state() private tab: 'nominated' | 'finalized' = 'nominated'

  private async finalize(one: AwardNomination) {
    const question = {
      title: t('Finalize this nomination?'),
      message: await nominationInWords(one),
      btnText: t('Finalize'),
    }
    if (!(await confirm(question))) return
    toastDone(await finalizeNominee(this.award.badgeId, one.nomineeId))
    this.history.loadAnew()
  }

  private actionsOf = (one: AwardNomination): AwardAction[] => {
    if (!this.mayAct) return []
    // The rejection comes first in this pair and the approval second; only their labels are
    // replaced below.
    const [no, yes] = hrActions(this, one, this.history.loadAnew)
    const reject = { ...no, label: t('Reject') }
    // With the switch off a finalized nomination offers nothing and an approved one just Finalize;
    // with it on, Reject stands first for both. What waits for HR gets Reject and Approve either
    // way.
    const rejection = this.rnrHRConfig.value?.isEnabled ? [reject] : []
    if (isIn(one, 'Finalized')) return rejection
    if (isIn(one, 'Approved')) return [...rejection, { label: t('Finalize'), run: () => this.finalize(one) }]
    return waitsForHR(one) ? [reject, { ...yes, label: t('Approve') }] : []
  }

  override render() {
    // Compared with each nomination's own state, so one filter serves both tabs; whatever is not
    // finalized, rejected ones included, stays under 'nominated'.
    const isFinalized = this.tab === 'finalized'
    return html`<main class="app-main">
      ${this.head()}
      ${tabs({
        label: t('Nominations'),
        value: this.tab,
        choices: [
          { value: 'nominated', label: t('Nominated') },
          { value: 'finalized', label: t('Finalized') },
        ],
        onChange: tab => {
          this.tab = tab
        },
      })}
      ${this.history.show(({ nominee }) =>
        nominationCards(
          nominationsOf(this.award, nominee).filter(one => isIn(one, 'Finalized') === isFinalized),
          {
            onOpen: this.openNomination,
            empty: t(isFinalized ? 'Nothing is finalized yet' : 'Nothing is left to finalize'),
            actionsOf: this.actionsOf,
          },
        ),
      )}
      ${view('rnrBreadcrumbsListView', this.handed)}
    </main>
    ${this.mayAct && this.mayPublish ? html`<div class="app-actions">${this.publishButton()}</div>` : nothing}`
  }
}
