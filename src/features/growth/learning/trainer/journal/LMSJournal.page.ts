/*
 * Leads the trainer through the journal step by step, then previews it or submits it and so ends
 * the training. Steps holds the current step, Form holds the answers of all steps, and `fields`
 * draws the inputs of the current one. Next, Preview and Submit all pass through ifComplete, which
 * lets them act when the current step has no faults. The answers are kept under a name made from
 * the session and its date, so a trainer who comes back finds them.
 */
import { keyed } from 'lit/directives/keyed.js'
import { oneAtATime } from '#base/oneAtATime'
import { searchPlaces } from '#device/places'
import { backButtonHandler } from '#frame/back'
import { toastrMessage } from '#frame/toast'
import { html, t } from '#frame/view'
import { radios } from '#ui/choices'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { type Entry, type Search, searchField } from '#ui/searchList'
import { Steps } from '#ui/steps'
import { LearningPage } from '../../learningPage'
import { learningState } from '../../learningState'
import type { OpenTraining } from '../training'
import {
  admitted,
  brands,
  fieldsOfStep,
  type JournalAnswers,
  type JournalStep,
  labels,
  ratings,
  reviewWords,
  stepFaults,
  unanswered,
} from './answers'
import { endWithJournal, previewJournal } from './submission'

const entryOf = (text: string): Entry => ({ value: text, label: text })

/**
 * Addresses are stripped of characters the check refuses, so that a city picked from the list
 * can't hold the trainer up.
 */
const cities = async (typed: string) =>
  (await searchPlaces(typed, { isCitiesOnly: true })).map(({ address }) => entryOf(admitted(address)))

/** Only a training that runs has a journal to write. */
function runningTraining() {
  const open = learningState().trainerMenuData
  return open?.lmsendtrainingid ? open : undefined
}

/** The id of its run may be another when the trainer comes back. */
const journalName = ({ currentTrainingData: { facetofacesession, facetofacesessiondates } }: OpenTraining) =>
  `journal of training ${facetofacesession} ${facetofacesessiondates}`

/** The trainer's report on a training; submitting it ends the training. */
export default class LMSJournal extends LearningPage<OpenTraining> {
  protected readonly given = runningTraining()
  /**
   * The order of the keys in fieldsOfStep is the order of the steps.
   */
  private steps = new Steps(this, Object.keys(fieldsOfStep) as JournalStep[])
  private form = new Form(
    this,
    { ...unanswered, location: admitted(this.given?.currentTrainingData.venue ?? '') },
    answers => stepFaults(this.steps.current, answers),
    { keepAs: () => this.given && journalName(this.given) },
  )

  /**
   * Judges the current step alone, since the form's check asks stepFaults for that one. The
   * earlier steps were judged when Next left them.
   */
  private ifComplete = (action: () => unknown) =>
    oneAtATime(async () => {
      if (!this.form.check()) return
      // Clears the faults on show, so that the fields of the next step don't open with complaints
      // before anything is typed.
      this.form.hideFaults()
      await action()
    })

  /**
   * `steps.next` is read while the page is being built, so `steps` has to be declared above this
   * line.
   */
  private showNextForm = this.ifComplete(this.steps.next)
  private preview = this.ifComplete(() => previewJournal(this.handed, this.form.values))

  private submit = this.ifComplete(async () => {
    // If sending fails, the lines below don't run: no success is told and the trainer stays with
    // her journal.
    await this.form.send(answers => endWithJournal(this.handed, answers))
    toastrMessage({ type: 'success', message: t('Journal submitted. The training has ended.') })
    // Past the training's menu, to the trainer's dashboard.
    if (this.isConnected) history.go(-2)
  })

  /** Any text will do; the choices only help. */
  private suggesting(name: keyof JournalAnswers, choices: Search<Entry>['choices']) {
    const { value, onChange, id, error, isRequired } = this.form.bind(name)
    return searchField({
      id,
      error,
      isRequired,
      label: t(labels[name]),
      choices,
      noMatch: '',
      value: entryOf(value),
      ofText: entryOf,
      // A cleared field gives no entry and is stored as an empty string, which faults every field
      // that uses this except the brand.
      onChange: entry => onChange(entry?.label ?? ''),
    })
  }

  private writing = (name: keyof JournalAnswers) =>
    field({ label: t(labels[name]), type: 'textarea', ...this.form.bind(name) })

  /**
   * Functions rather than finished templates, so that each drawing binds the present values and
   * faults.
   */
  private fields: Record<JournalStep, () => unknown> = {
    Training: () => [
      this.suggesting('brand', brands.map(entryOf)),
      this.suggesting('location', cities),
      this.writing('topics'),
    ],
    // The stored value stays the untranslated word and only the label is translated.
    Rating: () =>
      radios({
        label: t(labels.rating),
        choices: ratings.map(value => ({ value, label: t(value) })),
        ...this.form.bind('rating'),
      }),
    // Here the translated word itself becomes the answer, because the field takes free text and
    // shows what it stores.
    Reviews: () =>
      fieldsOfStep.Reviews.map(name =>
        this.suggesting(
          name,
          reviewWords.map(word => entryOf(t(word))),
        ),
      ),
    Remarks: () => this.writing('remarks'),
  }

  override render() {
    // Keying by step makes Lit build new inputs at each change of step, so none carries over its
    // state from the step before.
    const { steps } = this
    return html`
      <main class="app-main">
        ${steps.show()}
        <section class="card card-body form">${keyed(steps.current, this.fields[steps.current]())}</section>
      </main>
      <section class="app-actions d-flex gap-2">
        <button class="btn btn-light flex-fill px-2" @click=${backButtonHandler}>${t('Back')}</button>
        ${
          steps.isLast
            ? html`<button class="btn btn-light flex-fill px-2" @click=${this.preview}>${t('Preview')}</button>
                <button class="btn btn-primary flex-fill px-2" @click=${this.submit}>${t('Submit')}</button>`
            : html`<button class="btn btn-primary flex-fill px-2" @click=${this.showNextForm}>${t('Next')}</button>`
        }
      </section>`
  }
}
