/*
 * Lets the user record the trainings and competencies that an employee needs, and lists those
 * recorded so far. The chosen category steers the form: one labelled `Competency` asks for a
 * cluster and a sub-competency from the sheet, any other for a training type and then a programme.
 * The lists load independently of each other. The checks, the fields and `entered` go through the
 * same getters for the programme and the date, so that a default that is shown is also what is
 * checked and sent.
 */
import { type Day, isDay, today } from '#base/days'
import { html, nothing, t, View } from '#frame/view'
import { asGiven, isSameId } from '#server/read'
import { quiet } from '#server/servers'
import { type Choice, select } from '#ui/choices'
import { dayName } from '#ui/dayName'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { Form, submitting } from '#ui/form'
import { section } from '#ui/section'
import { Fetched, failedLine } from '#ui/states'
import { isReadOnly } from '../../../shared/container'
import type { OpenSheet } from '../../openSheet'
import { competenciesOf, getCompetencyDetails } from '../competencies/competencies.server'
import { entryName } from '../unsavedEntries'
import {
  addDevelopmentNeeds,
  type DevelopmentNeed,
  deleteDevelopmentNeeds,
  getAllDevelopmentNeeds,
  getCategoryData,
  getModesData,
  getTrainingProgrammData,
} from './development.server'

/** Of an empty list nothing has to be chosen; one that hasn't come isn't empty. */
const isNone = (list?: unknown[]) => list?.length === 0

/**
 * The values that hang on the category. They are cleared together when it changes, so that no
 * training lingers in an entry about a competency, nor the reverse.
 */
const noSubject = { trainingTypeId: '', programmeId: '', competencyId: '', subCompetencyId: '' }

/** The tab of an evaluation with the trainings and competencies that the employee needs. */
export default class DevelopmentNeeds extends View<{ sheet: OpenSheet }> {
  /**
   * Each check gives false or a message. A list that is still on its way keeps its field required,
   * while one that came empty lets the form through: if a category's training types come as [], no
   * type is asked for, and without a type no programme either. The programme and the date are
   * checked through their getters, because their defaults aren't in `values`.
   */
  private form = new Form(
    this,
    { categoryId: '', ...noSubject, modeId: '', date: undefined as Day | undefined, remark: '' },
    values => ({
      categoryId: !values.categoryId && 'Select a category.',
      trainingTypeId:
        this.isTraining && !isNone(this.trainingTypes) && !values.trainingTypeId && 'Select a training type.',
      programmeId:
        this.isTraining &&
        !!values.trainingTypeId &&
        !isNone(this.programmesOfType) &&
        !this.programmeId &&
        'Select a training programme.',
      competencyId: this.clusters.length > 0 && !values.competencyId && 'Select a competency.',
      subCompetencyId: this.isCompetency && !values.subCompetencyId && 'Select a sub-competency.',
      modeId: !isNone(this.modes.value) && !values.modeId && 'Select a mode.',
      date:
        !this.date || !isDay(this.date)
          ? 'Enter the date.'
          : this.date < today() && 'The date cannot be before today.',
    }),
    { keepAs: () => entryName('development_needs', this.options.sheet) },
  )

  /**
   * Turns true with the first need sent from this view. It isn't kept with the form's values, so a
   * new view asks for a date again.
   */
  private hasAdded = false

  private needs = new Fetched(this, () => getAllDevelopmentNeeds(this.options.sheet), { isAddedTo: true })
  private categories = new Fetched(this, () => getCategoryData(this.options.sheet))
  private modes = new Fetched(this, getModesData)
  /**
   * The programmes belong to the chosen training type, whose id is both the key and the argument
   * of the request.
   */
  private programmes = new Following(this, () => this.form.values.trainingTypeId, getTrainingProgrammData)
  private competencies = new Following(
    this,
    () => this.isCompetency,
    () => getCompetencyDetails(this.options.sheet, quiet),
  )

  /** A first need says when; after it, today stands there until the user takes another day. */
  private get date(): Day | undefined {
    return this.form.values.date ?? (this.hasAdded ? today() : undefined)
  }

  private get isCompetency(): boolean {
    // Until the categories have come nothing is found, and the result is false whatever id the
    // form holds.
    const chosen = this.categories.value?.trainingCategory.find(({ value }) =>
      isSameId(value, this.form.values.categoryId),
    )
    return chosen?.label === 'Competency'
  }

  /** Without ids they can't be told apart, and only the sub-competency is chosen. */
  private get clusters(): Choice[] {
    // Under any other category this is an empty list even if the competencies were loaded earlier,
    // so that no competency is demanded for a training.
    const groups = (this.isCompetency && this.competencies.value) || []
    // If no cluster with an id is left, the check on `competencyId` falls away and the
    // sub-competencies are offered at once.
    const clusters = groups.flatMap(({ cluster }) => cluster).filter(({ id }) => id)
    return clusters.map(({ id, clusterName }) => ({ value: id, label: clusterName }))
  }

  /** Any of the sheet's competencies may be one of the chosen cluster. */
  private get subCompetencies(): Choice[] {
    // Taken from all groups and clusters, not narrowed by the chosen one. A change of cluster
    // therefore leaves the chosen sub-competency as it is.
    const all = competenciesOf(this.competencies.value ?? [])
    return all.map(({ id, competencyName }) => ({ value: id, label: competencyName }))
  }

  /**
   * False as long as no category is chosen, so the form starts with neither the training fields
   * nor the competency fields.
   */
  private get isTraining(): boolean {
    return !!this.form.values.categoryId && !this.isCompetency
  }

  private get trainingTypes(): Choice[] | undefined {
    // Undefined until the categories have come, which `isNone` tells apart from a category that
    // has no training types.
    return this.categories.value?.trainingType.filter(({ trainingId }) =>
      isSameId(trainingId, this.form.values.categoryId),
    )
  }

  private get programmesOfType(): Choice[] | undefined {
    return this.programmes.value
  }

  /** The first one stands chosen until the user takes another. */
  private get programmeId(): string {
    const { trainingTypeId, programmeId } = this.form.values
    // Without a training type this is empty, whatever programme the form holds. With one, and
    // programmes whose values are 7 and 9, it is '7' until the user takes 9. If the list is empty
    // or hasn't come, it is the empty string, and the check on the programme decides which of the
    // two it was.
    return trainingTypeId && (programmeId || String(this.programmesOfType?.[0]?.value ?? ''))
  }

  private onChangeDevCategory = () => this.form.set(noSubject)
  /**
   * Clearing the programme lets the first one of the new type stand chosen, instead of one that
   * belongs to the type before.
   */
  private onChangeTrainingType = () => this.form.set({ programmeId: '' })

  /** With the ids as their servers gave them. */
  private entered() {
    const { values } = this.form
    const { trainingCategory, trainingType } = this.categories.value ?? {}
    // `values` comes first, so that the lines after it replace the form's text with the ids from
    // the lists. The programme and the date come from their getters, since a default that the user
    // never touched isn't among the form's values.
    return {
      ...values,
      categoryId: asGiven(values.categoryId, trainingCategory),
      trainingTypeId: asGiven(values.trainingTypeId, trainingType),
      programmeId: asGiven(this.programmeId, this.programmes.value),
      competencyId: asGiven(values.competencyId, this.clusters),
      subCompetencyId: asGiven(values.subCompetencyId, this.subCompetencies),
      modeId: asGiven(values.modeId, this.modes.value),
      date: this.date,
    }
  }

  /**
   * The steps after the wait run only if `send` doesn't reject, so a failed request leaves the
   * entry in the form and the date still to be given. `entered` has to be read before the reset
   * clears the category on which `isCompetency` depends.
   */
  private add = async () => {
    await this.form.send(() =>
      addDevelopmentNeeds(this.options.sheet, { ...this.entered(), isCompetency: this.isCompetency }),
    )
    this.hasAdded = true
    this.form.reset()
    this.needs.load()
  }

  private async delete(need: DevelopmentNeed) {
    await deleteDevelopmentNeeds(need.id)
    // Takes the row away as soon as the deletion is answered, without waiting for the new list.
    // The comparison is by identity: if the list was replaced meanwhile, nothing matches, and the
    // load that follows brings it up to date.
    this.needs.value = this.needs.value?.filter(other => other !== need)
    this.needs.load()
  }

  override render() {
    // A read-only sheet loses both the entry form and the delete buttons, while the list stays.
    const mayChange = !isReadOnly(this.options.sheet)
    const list = (needs: DevelopmentNeed[]) =>
      html`<ul class="list-group">${needs.map(need => this.row(need, mayChange))}</ul>`
    return html`${mayChange ? this.entryForm() : nothing}
    ${section({ title: t('Needs that you recorded') }, this.needs.show(list, { empty: { title: t('None yet') } }))}`
  }

  private entryForm() {
    const { form } = this
    const empty = t('Select')
    const categories = this.categories.value?.trainingCategory ?? []
    // `novalidate` turns off the browser's own checks, such as `min` on the date, so that the
    // form's checks and their messages decide. `min` still limits what the date picker offers.
    return html`<form class="card card-body form" novalidate @submit=${submitting(this.add)}>
      ${failedLine(this.categories, t('The categories did not load'))}
      ${select({ label: t('Category'), empty, choices: categories, ...form.bind('categoryId', this.onChangeDevCategory) })}
      ${this.isTraining ? this.training() : nothing} ${this.isCompetency ? this.competency() : nothing}
      ${failedLine(this.modes, t('The modes did not load'))}
      ${select({ label: t('Development mode'), empty, choices: this.modes.value ?? [], ...form.bind('modeId') })}
      ${field({ label: t('Planned for'), type: 'date', min: today(), ...form.bind('date', { shown: this.date }) })}
      ${field({ label: t('Remark'), type: 'textarea', maxLength: 1000, ...form.bind('remark') })}
      <button class="btn btn-light"><i class="bi bi-plus-lg"></i>${t('Add')}</button>
    </form>`
  }

  /**
   * In the second select `value` stands after the bound properties and replaces theirs, so that
   * the programme chosen by default is shown as chosen. It has no empty choice for the same
   * reason: as soon as there are programmes, one of them is taken.
   */
  private training() {
    const { form } = this
    return html`
      ${select({ label: t('Training type'), empty: t('Select'), choices: this.trainingTypes ?? [], ...form.bind('trainingTypeId', this.onChangeTrainingType) })}
      ${failedLine(this.programmes, t('The programmes did not load'))}
      ${select({ label: t('Training programme'), choices: this.programmesOfType ?? [], ...form.bind('programmeId'), value: this.programmeId })}`
  }

  /** A cluster stands for the competency. */
  private competency() {
    const { form, clusters, subCompetencies: all } = this
    // Sub-competencies wait for a cluster where there is one to choose. With two clusters and none
    // chosen the select is empty; with no usable cluster it offers all of them straight away.
    const isNext = !!form.values.competencyId || !clusters.length
    return html`
      ${failedLine(this.competencies, t('The competencies did not load'))}
      ${
        clusters.length || !all.length
          ? select({
              label: t('Competency'),
              empty: t('Select'),
              choices: clusters,
              ...form.bind('competencyId'),
            })
          : nothing
      }
      ${select({ label: t('Sub-competency'), empty: t('Select'), choices: isNext ? all : [], ...form.bind('subCompetencyId') })}`
  }

  private row(need: DevelopmentNeed, mayChange: boolean) {
    // Falls back from the narrowest name to the widest, and `||` passes over empty texts as well.
    // A need with a training type but no programme is thus named after the type.
    const name = need.detailName || need.subjectName || need.categoryName
    // Empty parts are dropped before the join, so that no separator stands without a text beside
    // it.
    const details = [need.categoryName, need.subjectName, need.modeName, dayName(need.date)].filter(Boolean)
    return html`<li class="list-group-item" aria-label=${name}>
      <span><b>${name}</b><small>${details.join(' · ')}</small>${need.remark ? html`<small>${need.remark}</small>` : nothing}</span>
      ${
        mayChange
          ? html`<button class="btn btn-icon" aria-label=${`${t('Delete')} ${name}`} @click=${() => this.delete(need)}>
              <i class="bi bi-trash"></i>
            </button>`
          : nothing
      }
    </li>`
  }
}
