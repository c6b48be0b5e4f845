import { html, t, View } from '#frame/view'
import { Fetched } from '#ui/states'
import { percent } from '../../shared/goalFacts'
import { perspectiveCard } from '../../shared/perspectiveCard'
import { weightageOf } from '../../shared/weightage'
import { openedSheet } from '../openSheet'
import { pmsV3GetManagerGoals } from './goals.server'

declare global {
  interface Pages {
    pmsV3ManagerGoalsLayout: PmsV3ManagerGoalsLayout
  }
}

/** The goals of the manager of the open sheet's owner, to set one's own by. */
export default class PmsV3ManagerGoalsLayout extends View {
  private readonly sheet = openedSheet()
  private perspectives = new Fetched(
    this,
    async () => this.sheet && (await pmsV3GetManagerGoals(this.sheet)).filter(({ Goals }) => Goals.length),
  )

  override render() {
    return html`<main class="app-main stack">
      ${this.perspectives.show(
        all => html`${all.map(one => perspectiveCard(one, { share: percent(weightageOf(one)) }))}`,
        {
          empty: { title: t('No goals'), text: t("The manager's goals appear here once they are approved.") },
        },
      )}
    </main>`
  }
}
