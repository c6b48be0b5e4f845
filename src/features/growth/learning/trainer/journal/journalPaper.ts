/*
 * Lays out the journal as one paper: the facts of the training, the trainer's answers, the average
 * feedback and the photos. `journalPaper` puts the parts together, and `rows` gives the facts,
 * answers and ratings the same two-column table. Nothing is fetched here, so whatever the paper
 * shows has to be loaded before the call.
 */
import './journalPaper.css'
import { inOneLine } from '#base/lines'
import { html, nothing, t } from '#frame/view'
import { clockText, dayText } from '#ui/dayName'
import { paper } from '#ui/paper'
import type { OpenTraining } from '../training'
import { type JournalAnswers, labels } from './answers'
import type { Average } from './journal.server'

interface Journal {
  open: OpenTraining
  trainer: string
  answers: JournalAnswers
  /** Missing where it could not be fetched. */
  userFeedBack?: Average[]
  /** The photos, as data addresses. */
  base64Url: string[]
}

const rows = (pairs: [label: string, value: string][]) => html`<table>
  <tbody>
    ${pairs.map(([label, value]) => html`<tr><th>${label}</th><td>${value}</td></tr>`)}
  </tbody>
</table>`

function feedback(averages: Average[] | undefined) {
  // Questions without an average are dropped. The comparison with `undefined` keeps an average of
  // 0.
  const rated = averages?.filter(({ average }) => average !== undefined)
  // `rated` is undefined only where the fetch failed, and an empty list where nobody has rated, so
  // the two cases get different texts.
  if (!rated?.length)
    return html`<p>${t(rated ? 'No feedback has been given.' : 'The feedback could not be fetched.')}</p>`
  return rows(
    rated.map(({ question, average, responses }) => [
      question,
      `${average} / 5${responses ? ` (${t('Responses')}: ${responses})` : ''}`,
    ]),
  )
}

function photos(addresses: string[]) {
  // Two photos to a row: three addresses a, b, c become [a, b] and [c, undefined], and the missing
  // one leaves an empty cell. Odd positions give an empty list, which `flatMap` drops.
  const pairs = addresses.flatMap((address, index) => (index % 2 ? [] : [[address, addresses[index + 1]]]))
  return html`<h3>${t('Photos')}</h3>
    <table class="photos">
      <tbody>
        ${pairs.map(pair => html`<tr>${pair.map(one => html`<td>${one && html`<img src=${one} alt="" />`}</td>`)}</tr>`)}
      </tbody>
    </table>`
}

/**
 * The answers follow the order of `labels`, and those that are blank after trimming get no row.
 */
const given = (answers: JournalAnswers) =>
  Object.entries(labels)
    .map(([name, label]): [string, string] => [t(label), answers[name as keyof JournalAnswers].trim()])
    .filter(([, answer]) => answer)

export function journalPaper({ open, trainer, answers, userFeedBack, base64Url }: Journal) {
  const { currentTrainingData: training, markAttendenceData: attendees } = open
  // The case of the mark doesn't matter. Attendees not yet marked still count in the total.
  const present = attendees.filter(({ attendance }) => attendance.toLowerCase() === 'present')
  return paper(
    'journal-paper',
    html`
      <header><h2>${t("Trainer's Journal")}</h2></header>
      ${rows([
        [t('Training'), training.name],
        [t('Course'), training.course_name],
        [t('Date'), inOneLine(dayText(training.timestart), clockText(training.timestart))],
        [t('Trainer'), trainer],
        [t('Present'), t('{count} of {total}', { count: present.length, total: attendees.length })],
      ])}
      <h3>${t("Trainer's report")}</h3>
      ${rows(given(answers))}
      <h3>${t("Trainees' average feedback")}</h3>
      ${feedback(userFeedBack)} ${base64Url.length ? photos(base64Url) : nothing}`,
  )
}
