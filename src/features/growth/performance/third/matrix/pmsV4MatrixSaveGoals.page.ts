/*
 * Lets the user create or edit a goal that is split among managers. The goal is loaded into the
 * form by fill, drawn by inputs with one group of fields for each part, and sent by save as the
 * record that matrixRecord makes. Handlers change a part through setPart, and clear what can't
 * stand: a manager who is taken, a weightage below 1, a target that doesn't suit the new unit.
 * After a manager or the goal's weightage is entered, giveRest fills in what is still to be shared
 * out.
 */
import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, t } from '#frame/view'
import { asGiven, type Id, isSameId } from '#server/read'
import { select } from '#ui/choices'
import { facts } from '#ui/facts'
import { faultText, field } from '#ui/field'
import { Form } from '#ui/form'
import { Fetched, failedLine } from '#ui/states'
import { outOf } from '../../shared/goalFacts'
import { shareInput, targetInputs } from '../../shared/goalInputs'
import { misfit } from '../../shared/goalValues'
import { EditorPage, type GoalPlace } from '../goals/editorPage'
import type { SheetGoal } from '../goals/goalSheet'
import { isMatrix } from '../openSheet'
import { getBreadCrumbAppraisal } from '../sheet.server'
import { createMatrixGoal, editMatrixGoal } from './matrix.server'
import { partList } from './matrixSheet'
import {
  isTooLight,
  type MatrixValues,
  matrixFaults,
  matrixRecord,
  matrixValues,
  mostFor,
  type PartField,
  type PartValues,
  partValues,
  tooLight,
  unitOfValues,
} from './matrixValues'

/** A goal that several managers share, each with a weightage, a unit and a target of their own. */
export default class PmsV4MatrixSaveGoals extends EditorPage {
  /**
   * Asks for the workflow only where the goal can be changed; otherwise the list is empty without
   * a request. Its length also limits how many parts can be added.
   */
  private managers = new Fetched(this, async () => {
    const actors = this.canChange ? await getBreadCrumbAppraisal(this.sheet) : []
    return actors.filter(({ actorCode }) => ['m', 'mx'].includes(actorCode))
  })
  /**
   * The place is read at each check and not once, because the form is made before a goal is at
   * hand. Until there is a place, the bound is 0.
   */
  private form: Form<MatrixValues> = new Form(
    this,
    matrixValues(),
    values => matrixFaults(values, this.place?.bound ?? 0, this.place?.goal),
    { keepAs: () => this.draftName },
  )

  /** How many parts there were at the last try to save: one that was added since isn't wrong yet. */
  private judged = 0

  /**
   * The base page gets the test itself, not its result. It holds for a sheet whose configuration
   * requires several managers.
   */
  constructor() {
    super(isMatrix)
  }

  /**
   * The stored rows come along in the values, so later checks can compare each part with what was
   * loaded.
   */
  protected fill(goal: SheetGoal) {
    this.form.reset(matrixValues(goal))
  }

  protected async save({ goal, perspective }: GoalPlace) {
    // Has to be set before the sending, so that an attempt that fails shows its faults. With two
    // parts it becomes 2, and a third one, at index 2, shows none until the next try.
    this.judged = this.form.values.parts.length
    // An edit passes the old goal along, from which the parts of managers who stay get their ids.
    const message = await this.form.send(values =>
      goal
        ? editMatrixGoal(this.sheet, goal.Id, matrixRecord(values, goal))
        : createMatrixGoal(this.sheet, perspective.Id, matrixRecord(values)),
    )
    toastAlert(t(message || 'Goal saved.'))
    // Once the page's signal is aborted, going back would take the user off the page they have
    // moved on to.
    if (!this.signal.aborted) history.back()
  }

  /**
   * Makes a new array and a new part instead of changing them in place. A part taken from the form
   * earlier is therefore outdated after this call, which matters to mostFor: it leaves out the
   * part by identity, so it needs one from the current values.
   */
  private setPart(index: number, values: Partial<PartValues>) {
    const { parts } = this.form.values
    this.form.set({ parts: parts.with(index, { ...parts[index]!, ...values }) })
  }

  /**
   * A manager may hold one part only, since matrixRecord finds a part's id by its manager and
   * would give two parts the same id. A choice that is taken is cleared, and the earlier manager
   * isn't put back.
   */
  private onManagerChange(index: number, manager: Id) {
    const { values } = this.form
    const isTaken = values.parts.some((one, at) => at !== index && isSameId(one.manager, manager))
    if (isTaken) {
      this.setPart(index, { manager: '' })
      return tell('Please select different manager', textMessages.messageTitle.alert)
    }
    // The manager must be in the form before giveRest runs, as it looks for a part that has a
    // manager but no weightage.
    this.setPart(index, { manager })
    this.giveRest()
  }

  /** Most goals have one manager, who has all of it, whichever of the two is entered first. */
  private giveRest() {
    const { values } = this.form
    // Takes the first part that waits for a weightage. Stored parts are passed over, so a blank
    // that was on record stays blank.
    const index = values.parts.findIndex(part => part.manager && !part.weightage && !part.stored)
    // With no such part this is false, and a rest of 0 isn't entered either. In a goal of 100
    // where the other part has 60, the rest is 40.
    const rest = index >= 0 && mostFor(values, values.parts[index]!)
    if (rest) this.setPart(index, { weightage: String(rest) })
  }

  /**
   * Empties a weightage below 1 and says why: '0.5' is cleared, '1' stands. A blank one is left to
   * the check on saving.
   */
  private calculateManagerWeightage(index: number, weightage: string) {
    if (!weightage || !isTooLight(weightage)) return
    this.setPart(index, { weightage: '' })
    tell(tooLight, textMessages.messageTitle.alert)
  }

  /** The target stays where the other unit takes the same kind of entry, or where it was on record without one. */
  private onManagerUomChange(index: number, unit: string) {
    const part = this.form.values.parts[index]!
    // Compares the kind of field and not the unit's id, so a target survives a switch between two
    // units of one kind. Going back to no unit clears it, since `to` is then undefined.
    const [from, to] = [part, { ...part, unit }].map(one => unitOfValues(one)?.field)
    const stays = from ? from === to : !misfit(part.target, to)
    this.setPart(index, { unit, ...(!stays && { target: '' }) })
  }

  private partInputs(part: PartValues, index: number) {
    const { values } = this.form
    const managers = (this.managers.value ?? []).map(one => ({
      value: one.employeeId,
      label: one.employeeName,
    }))
    const unit = unitOfValues(part)
    const title = `${t('Manager')} ${index + 1}`
    // Gathers what the inputs of a part have in common. The fault is looked up under the key that
    // matrixFaults gives it, and held back for parts added since the last try to save.
    const bind = (name: PartField) => {
      const error = this.form.error(`${index} ${name}`)
      return {
        id: `part${index}-${name}`,
        value: part[name],
        error: index < this.judged ? error : undefined,
        isRequired: true,
      }
    }
    // Offered only while there is more than one part, so at least one is left.
    const remove = () => this.form.set({ parts: values.parts.toSpliced(index, 1) })
    return html`<div class="form border-top pt-2" role="group" aria-label=${title}>
      <div class="d-flex align-items-center justify-content-between">
        <h2>${title}</h2>
        ${
          values.parts.length > 1
            ? html`<button class="btn btn-link px-0" type="button" @click=${remove}>${t('Remove')}</button>`
            : nothing
        }
      </div>
      ${select({
        ...bind('manager'),
        label: t('Manager'),
        empty: t('Select'),
        choices: managers,
        onChange: manager => this.onManagerChange(index, asGiven(manager, managers)),
      })}
      ${field({
        ...bind('weightage'),
        ...shareInput,
        label: `${t('Weightage')} (%)`,
        note: part.weightage && outOf(mostFor(values, part)),
        onInput: weightage => this.setPart(index, { weightage }),
        onChange: weightage => this.calculateManagerWeightage(index, weightage),
      })}
      ${select({
        ...bind('unit'),
        label: t('Unit of measurement'),
        empty: t('Select'),
        choices: (this.units.value ?? []).map(({ id, name }) => ({ value: id, label: t(name) })),
        onChange: chosen => this.onManagerUomChange(index, chosen),
      })}
      ${
        unit
          ? field({
              ...bind('target'),
              ...targetInputs[unit.field],
              label: t('Target'),
              onInput: target => this.setPart(index, { target }),
            })
          : nothing
      }
    </div>`
  }

  protected inputs({ bound }: GoalPlace) {
    const { parts } = this.form.values
    // Bound ahead of the template because its onChange is wrapped there. The wrapper stands after
    // the spread, or the bound handler would replace it, and calls that handler first so that
    // giveRest sees the new weightage.
    const weightage = this.form.bind('weightage')
    // A new part copies the unit and target of the first, but has no manager, weightage or stored
    // row. The copies must follow the blank values, which would overwrite them otherwise.
    const addPart = () => {
      const { unit = '', target = '' } = parts[0] ?? {}
      this.form.set({ parts: [...parts, { ...partValues(), unit, target }] })
    }
    return html`
      ${field({ label: t('Goal name'), ...this.form.bind('name') })}
      ${field({ label: t('Description'), type: 'textarea', ...this.form.bind('description') })}
      ${field({
        label: `${t('Goal weightage')} (%)`,
        note: outOf(bound),
        ...shareInput,
        ...weightage,
        onChange: entered => {
          weightage.onChange(entered)
          this.giveRest()
        },
      })}
      ${parts.map((part, index) => this.partInputs(part, index))} ${faultText(this.form.error('parts'))}
      ${failedLine(this.managers, t('The managers did not load'))}
      ${
        parts.length < (this.managers.value?.length ?? 0)
          ? html`<button class="btn btn-light" type="button" @click=${addPart}>
              <i class="bi bi-plus-lg"></i>${t('Add manager')}
            </button>`
          : nothing
      }`
  }

  /**
   * No button is handed to partList, so the parts are plain text here.
   */
  protected details({ bound }: GoalPlace, goal: SheetGoal) {
    return html`${facts({ Description: goal.GoalDescription, Weightage: this.weightageText(goal, bound) })}
    ${partList(goal)}`
  }
}
