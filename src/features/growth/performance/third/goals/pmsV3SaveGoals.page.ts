/*
 * Edits or shows one goal of a sheet that isn't a matrix. The stored goal is fetched first and
 * fills two forms, one for the values that have rules and one for the measure's text. The rules
 * are made anew from the place on every use, so that the inputs, the faults and the record that is
 * sent agree with each other. Saving adds or updates the goal, tells the user its id, loads the
 * goals again and then shows the details.
 */
import { loading } from '#frame/loader'
import { toastAlert } from '#frame/toast'
import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { goalInputs } from '../../shared/goalInputs'
import { type GoalRules, type GoalValues, goalFaults, goalRecord, goalValues } from '../../shared/goalValues'
import { targetText } from '../../shared/measures'
import { isStretch } from '../../shared/sheet'
import { unitOfGoal } from '../../shared/units'
import { stretchWeight } from '../../shared/weightage'
import { isMatrix } from '../openSheet'
import { EditorPage, type GoalPlace } from './editorPage'
import { type GoalField, goalLabel, isGoalFieldShown, type SheetGoal } from './goalSheet'
import { pmsV3AddGoal, pmsV3editGoalDetail, pmsV3UpdateGoal } from './goals.server'
import { allowedWeightage } from './rules'

/** A goal with one weightage, unit and target. */
export default class PmsV3SaveGoals extends EditorPage {
  /**
   * Both callbacks read the page at the time they are called, so the faults and the draft's name
   * belong to the goal that is open then.
   */
  private form: Form<GoalValues> = new Form(this, goalValues(), values => this.faults(values), {
    keepAs: () => this.draftName,
  })
  /**
   * Kept apart because it has no faults to check, and because `save` decides by a condition of its
   * own whether it is sent.
   */
  private measure = new Form(this, { text: '' })
  /** The goal that is being edited, as the server has it now. */
  private stored?: SheetGoal

  constructor() {
    super(sheet => !isMatrix(sheet))
  }

  /**
   * A stretch perspective fixes the weightage: the goal's own where it has one, even 0, and
   * otherwise the perspective's. `stored` is handed on only with a goal, so that what is left from
   * an earlier edit can't count for a new one.
   */
  private rules({ perspective, goal, bound }: GoalPlace): GoalRules {
    return {
      units: this.units.value ?? [],
      bound,
      fixedWeightage: isStretch(perspective)
        ? (goal?.GoalWeightage ?? stretchWeight(perspective))
        : undefined,
      isTargetMandatory: perspective.IsGoalTargetsRequired,
      stored: goal && this.stored,
    }
  }

  private faults(values: GoalValues) {
    const { place } = this
    if (!place) return {}
    const faults = goalFaults(values, this.rules(place))
    const allowed = allowedWeightage(place.goals, place.perspective)
    const weightage = Number(values.weightage)
    // With 10 to 30 allowed, '35' gets the range's text. An empty weightage passes here, and so
    // does text that isn't a number, since NaN makes both comparisons false; those are left to the
    // shared faults, which also win where both apply.
    const isOutside = allowed && values.weightage && (weightage < allowed.least || weightage > allowed.most)
    return { ...faults, weightage: faults.weightage || (isOutside && allowed.text) }
  }

  /**
   * The fetch comes before either reset, so if it fails, the forms and `stored` stay as they were.
   */
  protected async fill(goal: SheetGoal) {
    this.stored = await pmsV3editGoalDetail(goal.Id)
    this.form.reset(goalValues(this.stored))
    this.measure.reset({ text: this.stored.GoalMOP })
  }

  protected async save(place: GoalPlace) {
    const { goal, perspective } = place
    const id = await this.form.send(async values => {
      const GoalMOP = this.measure.values.text.trim()
      // The server may know a measure that it hasn't told.
      const isBlank = !GoalMOP && !(goal && this.stored?.GoalMOP)
      // An empty measure is sent only where the stored goal has one, so that clearing it reaches
      // the server; otherwise the key is left out.
      const written = { ...goalRecord(values, this.rules(place)), ...(!isBlank && { GoalMOP }) }
      if (!goal) return pmsV3AddGoal(this.sheet, perspective.Id, written)
      await pmsV3UpdateGoal(goal.Id, written)
      return goal.Id
    })
    toastAlert(
      `${t(goal ? 'Goal updated successfully. Goal id is -' : 'Goal created successfully. Goal id is -')} ${id}`,
    )
    // The goals are loaded before the details open, because a new goal isn't in the list loaded
    // earlier.
    await this.goals.load().finally(loading())
    this.showGoalDetails(id)
  }

  protected inputs(place: GoalPlace) {
    const { goals, perspective } = place
    const measure = field({
      label: t(goalLabel(goals, 'MeasureofPerformance')),
      ...this.measure.bind('text'),
    })
    return html`${goalInputs(this.form, this.rules(place), {
      labels: {
        name: goalLabel(goals, 'GoalName'),
        description: goalLabel(goals, 'GoalDescription'),
        weightage: goalLabel(goals, 'GoalWeightage'),
        unit: goalLabel(goals, 'UnitofMeasurement'),
      },
      hasDescription: isGoalFieldShown(goals, 'GoalDescription'),
      weightageNote: allowedWeightage(goals, perspective)?.text,
    })}
    ${isGoalFieldShown(goals, 'MeasureofPerformance') ? measure : nothing}`
  }

  protected details({ goals, perspective, bound }: GoalPlace, goal: SheetGoal) {
    const values: [GoalField, unknown][] = [
      ['GoalDescription', goal.GoalDescription],
      ['GoalWeightage', this.weightageText(goal, isStretch(perspective) ? undefined : bound)],
      ['MeasureofPerformance', goal.GoalMOP],
      ['UnitofMeasurement', goal.GoalUOM !== undefined && t(unitOfGoal(goal).name)],
    ]
    // Fields that the sheet hides are dropped here. The target is added after this filter, so it
    // is shown whatever the sheet's settings are.
    const shown = values.filter(([name]) => isGoalFieldShown(goals, name))
    return facts(
      [...shown.map(([name, value]) => [goalLabel(goals, name), value]), ['Target', targetText(goal)]],
      {
        isInPairs: true,
      },
    )
  }
}
