/*
 * Shows, read-only, the goals of the manager belonging to the sheet that was handed to the page.
 * The sheet is the input of one fetch, whose result is rendered as one card per perspective with
 * its weight.
 */
import { html, t } from '#frame/view'
import { HandedPage } from '#ui/handedPage'
import { Fetched } from '#ui/states'
import { weightText } from '../../shared/goalFacts'
import { perspectiveCard } from '../../shared/perspectiveCard'
import { weightageOf } from '../../shared/weightage'
import { type OpenSheet, openedSheet } from '../openSheet'
import { pmsV3GetManagerGoals } from './goals.server'

/** The goals of the manager of the open sheet's owner, to set one's own by. */
export default class PmsV3ManagerGoalsLayout extends HandedPage<OpenSheet> {
  protected readonly given = openedSheet(this)
  protected readonly list = 'pmsV3dashboard'
  /**
   * Perspectives without goals are removed here, so a manager who has only empty ones yields an
   * empty list instead of blank cards.
   */
  private perspectives = new Fetched(this, async () =>
    (await pmsV3GetManagerGoals(this.handed)).filter(({ Goals }) => Goals.length),
  )

  override render() {
    return html`<main class="app-main stack">
      ${this.perspectives.show(
        all => html`${all.map(one => perspectiveCard(one, { share: weightText(weightageOf(one)) }))}`,
        {
          empty: { title: t('No goals'), text: t("The manager's goals appear here once they are approved.") },
        },
      )}
    </main>`
  }
}
