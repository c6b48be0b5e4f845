/*
 * Draws the fields of a goal's form and the tabs that choose among goals. The form holds the
 * values as texts, and the rules decide which units are offered, how much the goal may weigh and
 * whether its weightage is fixed. The chosen unit steers the rest: it picks the kind of input for
 * the target, and the stretch fields wait for it.
 */
import { html, nothing, type TemplateResult } from 'lit'
import { dotted } from '#base/lines'
import { t } from '#base/translate'
import { type Id, isSameId } from '#server/read'
import { select } from '#ui/choices'
import { type Field, field } from '#ui/field'
import type { Form } from '#ui/form'
import { numeric } from '#ui/numeric'
import { tabs } from '#ui/tabs'
import { outOf } from './goalFacts'
import { chosenUnit, type GoalRules, type GoalValues } from './goalValues'
import type { Goal } from './sheet'
import type { PmsUnit } from './units'

const usualLabels = {
  name: 'Goal name',
  description: 'Description',
  weightage: 'Weightage',
  unit: 'Unit of measurement',
  target: 'Target',
}

interface Shown {
  /** A template's own names of the fields. */
  labels?: Partial<typeof usualLabels>
  isNameLocked?: boolean
  hasStretch?: boolean
  /** Unless it is false. */
  hasDescription?: boolean
  weightageNote?: string
}

/**
 * Keyed by the kind of value that a unit measures, so units of the same kind share one input.
 */
export const targetInputs: Record<PmsUnit['field'], Partial<Field>> = {
  date: { type: 'date' },
  number: { inputMode: 'decimal', typing: numeric() },
  text: { type: 'textarea' },
}

/**
 * The limit of 100 holds for a percentage as such. A sheet's own bound may be lower: with 40 left,
 * 60 is caught by `weightageFault`, not here.
 */
export const shareInput: Partial<Field> = { inputMode: 'decimal', typing: numeric({ whole: 3, max: 100 }) }

/**
 * A unit measured in words still takes a number as its stretch target, and `goalFaults` judges it
 * the same way.
 */
const stretchInputs = (form: Form<GoalValues>, unit: PmsUnit) => html`
  <h2 class="mt-2">${t('Stretch goal')} <small class="fw-normal">${t('(optional)')}</small></h2>
  ${field({
    label: t('Stretch Target'),
    ...targetInputs[unit.field === 'date' ? 'date' : 'number'],
    ...form.bind('stretchTarget'),
  })}
  ${field({ label: t('Stretch Weightage'), ...shareInput, ...form.bind('stretchWeightage') })}`

/** The fields of a goal, for a `.form`. */
export function goalInputs(form: Form<GoalValues>, rules: GoalRules, shown: Shown = {}): TemplateResult {
  // An empty label in a template falls back to the usual one too, hence `||` and not `??`.
  const labelOf = (name: keyof typeof usualLabels) => t(shown.labels?.[name] || usualLabels[name])
  // Undefined until a unit is chosen; the target is disabled until then, since its kind of input
  // isn't known.
  const unit = chosenUnit(form.values, rules)
  // A fixed weightage is spread after the form's binding below, so it wins over whatever the form
  // holds.
  const isFixed = rules.fixedWeightage !== undefined
  // A target entered for one unit may make no sense for the next, as a date does for a number. The
  // stretch target is emptied only where its field is shown, so nothing vanishes unseen.
  const dropTargets = () => form.set({ target: '', ...(shown.hasStretch && { stretchTarget: '' }) })
  return html`
    ${field({ label: labelOf('name'), isDisabled: shown.isNameLocked, ...form.bind('name') })}
    ${shown.hasDescription === false ? nothing : field({ label: labelOf('description'), type: 'textarea', ...form.bind('description') })}
    ${field({
      label: `${labelOf('weightage')} (%)`,
      note: dotted(
        isFixed ? t('Shared evenly among the stretch goals') : outOf(rules.bound),
        shown.weightageNote,
      ),
      ...shareInput,
      ...form.bind('weightage'),
      ...(isFixed && { value: rules.fixedWeightage, isDisabled: true }),
    })}
    ${select({
      label: labelOf('unit'),
      empty: t('Select'),
      choices: rules.units.map(({ id, name }) => ({ value: id, label: t(name) })),
      ...form.bind('unit', dropTargets),
    })}
    ${field({
      label: `${labelOf('target')}${unit?.name === 'Percentage' ? ' (%)' : ''}`,
      ...(unit ? targetInputs[unit.field] : { isDisabled: true, note: t('Select the unit first.') }),
      ...form.bind('target'),
      ...(rules.isTargetMandatory && { isRequired: true }),
    })}
    ${unit && shown.hasStretch ? stretchInputs(form, unit) : nothing}`
}

interface Strip {
  goals: Goal[]
  /** Nothing for a new goal. */
  goalId: Id | undefined
  canAdd?: boolean
  onChange: (goalId: Id | undefined) => void
}

/** Chooses among a perspective's goals. */
export function goalStrip({ goals, goalId, canAdd, onChange }: Strip): TemplateResult {
  // Undefined where no goal has this id, which is also the value of the tab for a new goal.
  const shown = goals.find(({ Id }) => isSameId(Id, goalId))?.Id
  return tabs<Id | undefined>({
    label: t('Goals'),
    value: shown,
    choices: [
      ...goals.map(({ Id, GoalName }) => ({ value: Id, label: GoalName })),
      ...(canAdd ? [{ value: undefined, label: `+ ${t('New goal')}` }] : []),
    ],
    // A tap on the tab already shown changes nothing, so the caller isn't told.
    onChange: chosen => chosen !== shown && onChange(chosen),
  })
}
