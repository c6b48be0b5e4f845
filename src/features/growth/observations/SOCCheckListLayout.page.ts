/*
 * Shows one observation's checklist, taken from the learning state, as radios to fill or as plain
 * rows to read. Which of the two is settled once, when the page is built, from the user's role and
 * the observation's result. Answers and comments share one form, whose check wants an answer for
 * each item of each section. A confirmed submit sends them, empties the handed-over state and goes
 * back.
 */
import { oneAtATime } from '#base/oneAtATime'
import { textMessages } from '#base/texts'
import { lmsToast } from '#features/growth/learning/alerts'
import { LearningPage } from '#features/growth/learning/learningPage'
import { learningState } from '#features/growth/learning/learningState'
import { confirm } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, nothing, t } from '#frame/view'
import { badge, type Tone } from '#ui/badge'
import { radios } from '#ui/choices'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { avatar } from '#ui/person'
import { section } from '#ui/section'
import { kindOfVisit, resultBadge } from './observation'
import { type ObservationItem, submitForm } from './observations.server'

const { soc_messages } = textMessages

/**
 * The keys are both the choices offered, in this order, and the lookup for a badge's colour. 'N/A'
 * is an answer like the others, so it satisfies the check.
 */
const answers: Record<string, Tone> = { Yes: 'success', No: 'danger', 'N/A': 'secondary' }

/**
 * An answer outside the table still shows, in the 'primary' tone; an empty one gets no badge.
 */
const itemToRead = ({ name, answer }: ObservationItem) =>
  html`<li class="list-group-item"><span>${name}</span>${answer ? badge(answers[answer] ?? 'primary', answer) : nothing}</li>`

/** One observation's checklist: its observer fills it, once; otherwise it is only read. */
export default class SOCCheckListLayout extends LearningPage<NonNullable<LearningState['currentSOCData']>> {
  /**
   * Has to stand above the next two fields: initialisers run in order, and both read it.
   */
  protected readonly given = learningState().currentSOCData
  private readonly mayAnswer = !!learningState().isSocTrainer && !this.given?.observation.result

  /** The answers by their items' ids, and the comments. */
  private checkListResult = new Form<Record<string, string> & { comments: string }>(
    this,
    { comments: this.given?.checklist.assessment?.comments ?? '' },
    given => {
      // Items of all sections go into one record by id. With items a and b and only a answered,
      // this gives a: false and b: the message. The comments are not among them, so they may stay
      // empty.
      const items = this.handed.checklist.sections.flatMap(({ cheklist }) => cheklist)
      return Object.fromEntries(items.map(({ id }) => [id, !given[id] && 'Please choose an answer.']))
    },
  )

  private submitCheckList = oneAtATime(async () => {
    // Checked before the question is asked, so nobody confirms a checklist that cannot be sent.
    if (!this.checkListResult.check()) return lmsToast(soc_messages.soc_empty_chklist, 'Alert', 'warning')
    const question = { title: t('Confirm'), message: t(soc_messages.submit_checklist), btnText: t('Submit') }
    if (!(await confirm(question))) return
    // The comments sit in the same form as the answers, so they are split off here; what remains
    // holds item ids only.
    await this.checkListResult.send(({ comments, ...answers }) =>
      submitForm(this.handed.observation, answers, comments.trim()),
    )
    // The page reads this state when it is built. Left in place, it would still offer the
    // submitted observation as one to do.
    learningState().currentSOCData = undefined
    toastrMessage({ type: 'success', message: t('Checklist submitted successfully.') })
    this.leaveFor('back')
  })

  /**
   * An arrow field, so that it keeps `this` when handed to `map`. The value sent stays the
   * untranslated key; only the label follows the user's language.
   */
  private itemToAnswer = ({ id, name }: ObservationItem) =>
    radios({
      label: name || t('n/a'),
      choices: Object.keys(answers).map(value => ({ value, label: t(value) })),
      isInline: true,
      ...this.checkListResult.bind(id),
    })

  private items(items: ObservationItem[]) {
    return this.mayAnswer
      ? html`<div class="card card-body gap-3">${items.map(this.itemToAnswer)}</div>`
      : html`<ul class="list-group">${items.map(itemToRead)}</ul>`
  }

  private summary() {
    const { observation, checklist } = this.handed
    const { emp_name, designation, plan_date } = observation
    // A checklist still to do has no assessment. The test below is against undefined, so a score
    // of 0 shows as 0%.
    const score = checklist.assessment?.score
    return html`<section class="card">
      <div class="item">
        ${avatar(emp_name)}
        <span><b>${emp_name || t('n/a')}</b><small>${designation || t('n/a')}</small></span>
        ${resultBadge(observation)}
      </div>
      <div class="card-body pt-1">
        ${facts({ 'Planned for': plan_date || t('n/a'), Visit: kindOfVisit(observation), Score: score !== undefined && `${score}%` }, { isInPairs: true })}
      </div>
    </section>`
  }

  override render() {
    return html`
      <main class="app-main">
        ${this.summary()}
        ${this.handed.checklist.sections.map(({ heading, cheklist }) => section({ title: heading || t('n/a') }, this.items(cheklist)))}
        <section class="card card-body mt-3">
          ${field({
            label: t('Comments'),
            type: 'textarea',
            isDisabled: !this.mayAnswer,
            ...this.checkListResult.bind('comments'),
          })}
        </section>
      </main>
      ${
        this.mayAnswer
          ? html`<section class="app-actions"><button class="btn btn-primary w-100" @click=${this.submitCheckList}>${t('Submit')}</button></section>`
          : nothing
      }`
  }
}
