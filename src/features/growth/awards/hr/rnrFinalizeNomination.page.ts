import { confirm } from '#frame/popups'
import { view } from '#frame/slot'
import { html, state, t } from '#frame/view'
import { Fetched, failedLine } from '#ui/states'
import { tabs } from '#ui/tabs'
import { AwardPage } from '../awardInHand'
import { hrActions, toastDone } from '../nomination/decide'
import { type AwardNomination, isIn, nominationName, nominationsOf, waitsForHR } from '../nominations'
import { type AwardAction, awardHead, nominationCards } from '../rows'
import { finalizeNominee, getHRConfig } from './hr.server'
import { historyOf } from './openHistory'

/** HR finalises what has passed the last level; as a moderator HR may reject it instead. */
export default class RnrFinalizeNomination extends AwardPage {
  @state() private tab: 'nominated' | 'finalized' = 'nominated'

  private history = new Fetched(this, () => historyOf(this.award))
  private rnrHRConfig = new Fetched(this, () => getHRConfig(this.award.badgeId))

  private async finalize(one: AwardNomination) {
    const question = {
      title: t('Finalize this nomination?'),
      message: nominationName(one),
      btnText: t('Finalize'),
    }
    if (!(await confirm(question))) return
    toastDone(await finalizeNominee(this.award.badgeId, one.nomineeId))
    this.history.loadAnew()
  }

  private actionsOf = (one: AwardNomination): AwardAction[] => {
    const configuration = this.rnrHRConfig.value
    if (!configuration || this.handed.view !== 'hr' || this.history.value?.isPublished) return []
    const [no, yes] = hrActions(this, one, this.history.loadAnew)
    const reject = { ...no, label: t('Reject') }
    const rejection = configuration.isEnabled ? [reject] : []
    if (isIn(one, 'Finalized')) return rejection
    if (isIn(one, 'Approved')) return [...rejection, { label: t('Finalize'), run: () => this.finalize(one) }]
    return waitsForHR(one) && !isIn(one, 'Rejected') ? [reject, { ...yes, label: t('Approve') }] : []
  }

  override render() {
    const isFinalized = this.tab === 'finalized'
    return html`<main class="app-main">
      ${awardHead(this.award)}
      <div class="mt-3">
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
      </div>
      <div class="stack">
        ${failedLine(this.rnrHRConfig, t("HR's settings of this award did not load"))}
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
      </div>
      ${view('rnrBreadcrumbsListView', this.handed)}
    </main>`
  }
}
