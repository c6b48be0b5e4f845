/*
 * Sets up an evaluation whose tabs and scores follow a configuration from the micro-services.
 * `loadConfigured` joins that configuration with the user's id and the switches for the tabs, and
 * `ConfiguredFrame` adds the switches that depend on the sheet's data. The scores are a load of
 * their own that waits for the setup, because `showsScores`, which a subclass defines, needs it to
 * decide whether they are wanted. The score line and the scoring tab both draw on that one load.
 */
import { html, nothing, t } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { quiet } from '#server/servers'
import { Following } from '#ui/following'
import { emptyState, Fetched, soon } from '#ui/states'
import { scoreLine } from '../../evaluation/board/scoreLine'
import { authenticateUserForPMS } from '../../shared/request'
import type { OpenSheet } from '../openSheet'
import { getBreadCrumbAppraisal } from '../sheet.server'
import { competenciesOf, getCompetencyDetails } from './competencies/competencies.server'
import { getProgressPathData } from './development/development.server'
import { callServiceEvalConfig, type EvaluationConfig, getScoreAfterRating } from './evaluation.server'
import { EvaluationFrame, type Setup } from './frame'
import { scaleOf } from './ratingScale'
import { outOf, scoreTable } from './scores'

export type ConfiguredSheet = Setup & EvaluationConfig & { userId: Id }

/**
 * The two requests run side by side, and if either fails, so does the whole. `evalConfigTab` may
 * be missing, and then both switches are undefined instead of false.
 */
export async function loadConfigured(sheet: OpenSheet): Promise<ConfiguredSheet> {
  const [config, { EmployeeId }] = await Promise.all([callServiceEvalConfig(sheet), authenticateUserForPMS()])
  const { IsGoalsProcess, IsCompetencyEvaluation } = config.evalConfigTab ?? {}
  return {
    ...config,
    userId: EmployeeId,
    switches: { goals: IsGoalsProcess, comp_eval: IsCompetencyEvaluation },
  }
}

/** A list that doesn't come, or comes late, says so on its tab. */
export const holdsAny = async (rows: Promise<unknown[]>) => (await soon(rows))?.length !== 0

/** What the fourth generation and the matrix share: the micro-services' workflow and scores. */
export abstract class ConfiguredFrame extends EvaluationFrame<ConfiguredSheet> {
  protected abstract showsScores(setup: ConfiguredSheet): boolean
  protected setup = new Fetched(
    this,
    this.ofSheet(async sheet => {
      // `filledTabs` runs alongside the configuration, so an override can't count on `setup` being
      // there. Its switches are spread last and win over the configured ones for the same tab.
      const [configured, filled] = await Promise.all([loadConfigured(sheet), this.filledTabs(sheet)])
      return { ...configured, switches: { ...configured.switches, ...filled } }
    }),
  )
  protected actors = new Fetched(this, this.ofSheet(getBreadCrumbAppraisal))
  /**
   * The key is a plain boolean that stays true once the scores are wanted. New ratings don't
   * change it, hence `refreshScore`.
   */
  private scores = new Following(
    this,
    () => !!this.setup.value && this.showsScores(this.setup.value),
    () => getScoreAfterRating(this.handed),
  )

  /**
   * The first competency's `ratingCount` stands for the whole sheet. Without any competency it is
   * undefined, and the score table has to do without.
   */
  private competencyScale = new Fetched(
    this,
    this.ofSheet(async sheet => competenciesOf(await getCompetencyDetails(sheet, quiet))[0]?.ratingCount),
  )

  /** The first actor of the sheet's level. */
  protected get currentActor() {
    return this.actors.value?.find(({ levelId }) => levelId === this.handed.LevelId)
  }

  /** Not each level is asked something on each tab. */
  protected async filledTabs(sheet: OpenSheet): Promise<Setup['switches']> {
    // The tab is switched off only by a list that has come and is empty. One that is late gives
    // undefined here, whose length isn't 0, so its tab stays.
    return { progress_path: await holdsAny(getProgressPathData(sheet)) }
  }

  protected refreshScore() {
    this.scores.load()
  }

  protected summary({ LevelId }: OpenSheet, setup: ConfiguredSheet) {
    if (!this.showsScores(setup)) return nothing
    const ofLevel = this.scores.value?.filter(({ levelId }) => levelId === LevelId)
    // An entry without an evaluator's id counts as the user's own. The first match wins, so the
    // order of the scores matters where a level has several.
    const own = ofLevel?.find(({ evaluatorId }) => !evaluatorId || isSameId(evaluatorId, setup.userId))
    const value = String(outOf(own?.goalScore, scaleOf(setup.ratingMaster)))
    return scoreLine({ ...this.scores, value }, own?.evaluatorName)
  }

  protected scoringTab(_: OpenSheet, setup: ConfiguredSheet) {
    if (!this.showsScores(setup)) return emptyState({ title: t('Scores are not shown at this level') })
    return html`${this.scores.show(scores => scoreTable(scores, setup, this.competencyScale.value), {
      empty: { title: t('No scores yet'), text: t('They are calculated from the ratings.') },
    })}`
  }
}
