/*
 * Draws a quiz in its two states: as a row among the topics, and as the question on show while an
 * attempt runs. The functions keep no state: they read the `Attempt` and report through the
 * callbacks they are given, and `Quiz` then changes the attempt and has the page drawn again.
 * `answerFields` chooses between radio buttons and a text field by `isFreeAnswer`.
 */
import { dotted } from '#base/lines'
import { showPopup } from '#frame/popups'
import { html, t } from '#frame/view'
import { radios } from '#ui/choices'
import { field } from '#ui/field'
import { restrictedRow } from '../activityRow'
import type { QuizTopic } from '../courses/course'
import { questionScreen } from '../questionScreen'
import type { Attempt } from './attempt'
import { countDownText, isFreeAnswer } from './rules'

/** A quiz in a `list-group`. */
export function topicRow(topic: QuizTopic, seconds: number, onStart: () => unknown, isDone = false) {
  const name = topic.name || t('Not available')
  // Returns before the buttons, so a restricted quiz can't be started from here.
  if (topic.isRestricted) return restrictedRow(name)
  // Minutes only where they come out whole: 300 reads 5 min, 90 reads 90 sec.
  const time = seconds % 60 ? `${seconds} ${t('sec')}` : `${seconds / 60} ${t('min')}`
  return html`
    <div class="list-group-item flex-wrap" role="group" aria-label=${name}>
      <span style="flex-basis: 8rem"><b>${name}</b><small>${dotted(isDone && t('Done'), time)}</small></span>
      <div class="d-flex gap-2 ms-auto">
        <button class="btn btn-link btn-sm px-1" @click=${() => showPopup('LMSQuizGradesView', topic)}>
          ${t('Attempts')}
        </button>
        <button class="btn btn-light btn-sm" @click=${onStart}>${t('Start')}</button>
      </div>
    </div>`
}

interface Controls {
  /** The learner wanted to go on without an answer. */
  isMissing: boolean
  onAnswer: (answer: string) => void
  onPrevious: () => unknown
  onNext: () => unknown
}

function answerFields(
  { question, answer }: Attempt,
  { isMissing, onAnswer }: Pick<Controls, 'isMissing' | 'onAnswer'>,
) {
  const { questiontext, qtype, maxlength, options } = question
  const label = questiontext || t('Question')
  if (!isFreeAnswer(question)) {
    // Inside this callback `answer` is the option's text and hides the learner's answer of the
    // same name. An option without a text shows its sequence number.
    const choices = options.map(({ sequence, answer }) => ({ value: sequence, label: answer || sequence }))
    return radios({ id: 'answer', label, value: answer, choices, onChange: onAnswer })
  }
  // A `maxlength` of 0 means no limit: neither the limit nor the count of characters left is
  // passed on. With 30 and "A helmet", 22 are left.
  return html`
    <h2>${label}</h2>
    ${field({
      id: 'answer',
      label: t('Your answer'),
      type: qtype === 'shortanswer' ? 'text' : 'textarea',
      value: answer,
      maxLength: maxlength || undefined,
      note: maxlength ? `${t('Characters left:')} ${maxlength - answer.length}` : undefined,
      error: isMissing ? t('Please answer this question.') : undefined,
      onInput: onAnswer,
    })}`
}

/**
 * `onPrevious` and `onNext` go on untouched in `controls`; the other two are for the answer field
 * only.
 */
export const attemptScreen = (attempt: Attempt, { isMissing, onAnswer, ...controls }: Controls) =>
  questionScreen({
    title: attempt.started.topic.name,
    index: attempt.started.index,
    count: attempt.started.questions.length,
    aside: html`<b class="box text-nowrap" role="timer" aria-label=${t('Time left')}>
      <i class="bi bi-stopwatch"></i>${countDownText(attempt.secondsLeft)}
    </b>`,
    body: answerFields(attempt, { isMissing, onAnswer }),
    ...controls,
  })
