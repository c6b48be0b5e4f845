/*
 * Lets an evaluator rate one goal of a sheet, with an actual where the goal has a unit, and attach
 * a document. The sheet and the units load together, and the first load fills the form. Saving
 * sends the whole sheet back with this goal's values put in, then reloads the score and the sheet.
 * The form's checks and the save both read the loaded value, so the goal must be there before
 * either runs.
 */
import { trackView } from '#device/analytics'
import { toastAlert } from '#frame/toast'
import { html, nothing, t } from '#frame/view'
import { isSameId } from '#server/read'
import { facts } from '#ui/facts'
import { Form } from '#ui/form'
import { HandedPage } from '#ui/handedPage'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { offeredUnit } from '../../../evaluation/board/entries'
import { detailScores } from '../../../evaluation/board/goalDetails'
import { scoreLine } from '../../../evaluation/board/scoreLine'
import { isReadOnly } from '../../../shared/container'
import { actualsBefore, evaluatorsFeedback } from '../../../shared/evaluatorsFeedback'
import { weightText } from '../../../shared/goalFacts'
import { markName } from '../../../shared/goalMark'
import { misfit } from '../../../shared/goalValues'
import { targetText } from '../../../shared/measures'
import { noEntry, ratingChoice } from '../../../shared/ratingChoice'
import { actualOf, ratingFaults, ratingOf } from '../../../shared/ratings'
import { authenticateUserForPMS } from '../../../shared/request'
import type { PmsUnit } from '../../../shared/units'
import { type ChosenGoal, chosenGoal } from '../chosenGoal'
import { goalAttachment, goalDocument } from '../goalDocument'
import { actualInput } from '../markInputs'
import { bandPosition, methodToCreateSaveReq, targetEntry } from './bodies'
import {
  callServiceGetEvalConfigTab,
  callServiceGetFieldConfig,
  callServiceGetUnitOfMeasurement,
  getGoalScore,
} from './templateData.server'
import {
  addDocument,
  callServiceAddEvalGoalWeightage,
  callServiceDeleteDocument,
  callServiceSaveGoalDetails,
  getEvaluatedSheet,
} from './third.server'

async function loadGoal({ sheet, goalId }: ChosenGoal) {
  const [data, units] = await Promise.all([getEvaluatedSheet(sheet), callServiceGetUnitOfMeasurement(sheet)])
  const goal = data.Goals.find(({ Id }) => isSameId(Id, goalId))
  // The sheet may have changed since the goal was chosen. Undefined here leads to the page's empty
  // state instead of an error.
  if (!goal) return undefined
  const unitName = units.find(({ id }) => id === goal.GoalUOM)?.name
  return {
    sheet,
    data,
    goal,
    entry: targetEntry(goal, sheet.LevelId),
    unit: offeredUnit(goal, units),
    unitName,
  }
}

type Loaded = NonNullable<Awaited<ReturnType<typeof loadGoal>>>

/**
 * An actual of blanks only counts as missing; anything else is judged by the kind of value the
 * unit takes.
 */
const actualFault = (actual: string, unit: PmsUnit) =>
  actual.trim() ? misfit(actual, unit.field) : 'Enter the actual.'

/** One goal of an evaluation, with its actual, rating and document. */
export default class GoalEvalFeedback extends HandedPage<ChosenGoal> {
  protected readonly given = chosenGoal(this, 'pmsV3GoalEvaluationLayout')
  protected readonly list = 'pmsV3dashboard'

  /**
   * The type is written out because the loader refers to the field itself, which TypeScript can't
   * infer through.
   */
  private loaded: Fetched<Loaded | undefined> = new Fetched(this, async () => {
    const loaded = await loadGoal(this.handed)
    // Only a load that finds no earlier value fills the form. The reload after a save leaves the
    // fields alone, so it can't overwrite what is typed meanwhile.
    if (loaded && !this.loaded.value) this.start(loaded)
    return loaded
  })
  private labels = new Fetched(this, () => callServiceGetFieldConfig(this.handed.sheet))
  private score = new Fetched(this, () => getGoalScore(this.handed.sheet))
  private tabs = new Fetched(this, () => callServiceGetEvalConfigTab(this.handed.sheet))

  private form = new Form(
    this,
    { actual: '', rating: '', band: '' },
    values => {
      // The save button shows only with a loaded goal, which is what `!` relies on. Without a unit
      // `actual` comes out undefined, so no actual is asked for.
      const { data, unit } = this.loaded.value!
      return { actual: unit && actualFault(values.actual, unit), ...ratingFaults(data, values) }
    },
    { keepAs: () => markName(this.given?.sheet, this.given?.goalId) },
  )
  /**
   * The document travels by its own requests, by goal id when it is added; the save request
   * carries nothing of it.
   */
  private document = goalDocument(this, {
    add: fileName => addDocument(this.handed.goalId, fileName),
    remove: callServiceDeleteDocument,
  })

  override init() {
    trackView('PMS')
  }

  /**
   * Form fields hold text, so stored values are turned into strings here. Because `??` gives way
   * only to null and undefined, a stored rating of 0 becomes '0' and not an empty field.
   */
  private start({ data, goal, entry, unit }: Loaded) {
    // The first document of the list goes before the single one, and a document without a file
    // name counts as none.
    const stored = goal.GoalDocumentList.at(0) ?? goal.GoalDocument
    const rating = ratingOf(entry, data)
    this.form.reset({
      actual: String((unit && actualOf(entry, unit)) ?? ''),
      rating: String(rating ?? ''),
      band: String((rating !== undefined && entry && bandPosition(entry, data)) ?? ''),
    })
    this.document.set(stored?.FileName ? [goalAttachment(stored.DocumentId, stored.FileName)] : [])
  }

  private save = async () => {
    const { sheet, data, goal, unit } = this.loaded.value!
    await this.form.send(async values => {
      const { EmployeeId } = await authenticateUserForPMS()
      // In this goal, only the entry of the sheet's level takes the new values. Other goals keep
      // what is stored, with their bands at this level sent as positions. On a numeric sheet the
      // rating '4' goes out as GoalTargetNumber 4, otherwise as GoalTargetPercentage 4 with the
      // band's position beside it.
      const request = methodToCreateSaveReq(sheet, data, EmployeeId, { goalId: goal.Id, unit, ...values })
      // Both calls take the same body, one after the other: if the details fail to save, the
      // weightage isn't sent.
      await callServiceSaveGoalDetails(request)
      await callServiceAddEvalGoalWeightage(request)
    })
    toastAlert(t('Data Saved Successfully'))
    // The next save starts from the loaded sheet again, so without the reload it would send back
    // entries from before this one.
    this.score.load()
    this.loaded.load()
  }

  override render() {
    // The save request changes entries that exist and adds none. Without an entry for this level,
    // what is typed would be lost, so the fields stay closed and the button away.
    const isOpen = !isReadOnly(this.handed.sheet) && !!this.loaded.value?.entry
    return html`
      <main class="app-main">
        ${this.loaded.show(
          loaded =>
            html`${this.goal(loaded)} ${this.evaluation(loaded, isOpen)} ${this.feedback(loaded)} ${detailScores(loaded.data, this.tabs.value?.IsCompetencyEvaluation !== false)}`,
          {
            empty: { title: t('This goal is no longer on the sheet') },
          },
        )}
      </main>
      ${isOpen ? html`<section class="app-actions"><button class="btn btn-primary w-100" @click=${this.save}>${t('Save')}</button></section>` : nothing}`
  }

  /**
   * The template's own field names win over the fixed ones; `||` also covers a name that came
   * empty or hasn't loaded yet.
   */
  private goal({ goal, unit, unitName }: Loaded) {
    const labels = this.labels.value
    return html`<section class="card card-body gap-3">
      <h2 class="h1">${goal.GoalName || t('Goal')}</h2>
      ${goal.GoalDescription ? html`<p class="m-0">${goal.GoalDescription}</p>` : nothing}
      ${facts(
        [
          [labels?.GoalWeightage || 'Weightage', goal.GoalWeightage ? weightText(goal.GoalWeightage) : ''],
          ['Target', unit && targetText(goal, unit)],
          [labels?.UnitofMeasurement || 'Unit', unitName && t(unitName)],
          [labels?.MeasureofPerformance || 'Measure', goal.GoalMOP],
        ],
        { isInPairs: true },
      )}
    </section>`
  }

  /**
   * The fieldset closes the rating and the actual together. The document lies outside it and so
   * gets its own read-only flag. The note on a missing entry appears only on a sheet that could
   * otherwise be rated.
   */
  private evaluation({ data, goal, unit, entry }: Loaded, isOpen: boolean) {
    return section(
      { title: t('Evaluation') },
      html`<div class="card card-body form">
        <fieldset class="form" ?disabled=${!isOpen}>
          ${ratingChoice(data, this.form.bind('rating'), this.form.bind('band'))}
          ${unit ? actualInput(unit, targetText(goal, unit), { note: actualsBefore(data, goal.EvaluateGoalTargets, unit, this.handed.sheet.LevelId), ...this.form.bind('actual') }) : nothing}
        </fieldset>
        ${entry || isReadOnly(this.handed.sheet) ? nothing : noEntry()}
        ${scoreLine(this.score)} ${this.document.show({ isReadOnly: !isOpen })}
      </div>`,
    )
  }

  private feedback({ data, goal, unit }: Loaded) {
    if (!unit || !data.EvaluatorRatingList.length || !goal.EvaluateGoalTargets.length) return nothing
    return section(
      { title: t('Evaluators') },
      html`<div class="card card-body py-1">${evaluatorsFeedback(data, goal.EvaluateGoalTargets, unit)}</div>`,
    )
  }
}
