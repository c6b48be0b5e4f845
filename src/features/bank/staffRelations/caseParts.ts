import { type Day, dayOf, writeDay } from '#base/days'
import { inOneLine, lines } from '#base/lines'
import { html, nothing, t } from '#frame/view'
import { badge, type Tone } from '#ui/badge'
import { facts } from '#ui/facts'
import { avatar, faceOf } from '#ui/person'

// What the lists and popups of all four kinds of case are made of.

/** A day, or the day of a moment; empty where it is missing. */
export const dateText = (date: Day | number | undefined, order = 'DD-MMM-YYYY') =>
  writeDay(typeof date === 'number' ? dayOf(date) : date, order)

const tones: [RegExp, Tone][] = [
  [/rejected/i, 'danger'],
  [/approved|closed|decided/i, 'success'],
  [/drafted|withdrawn/i, 'secondary'],
  [/acknowledged|(reply|response) submitted/i, 'primary'],
]

/** An appellant doesn't know the offices' short names. */
const plainWords: Record<string, string> = {
  'PENDING WITH LHO': 'With the local head office',
  'RETURN TO LHO': 'Back at the local head office',
  'SUBMITTED TO DA HUB': 'With the disciplinary authority',
  'SUBMITTED TO CC': 'With the corporate centre',
  'DECIDED AT CORPORATE CENTRE': 'Decided at the corporate centre',
  'REJECTED BY ADMIN': 'Rejected, to be corrected',
}

export const inPlainWords = (status: string) => plainWords[status] ?? status

export const caseBadge = (status: string) =>
  status
    ? badge(tones.find(([words]) => words.test(status))?.[1] ?? 'warning', inPlainWords(status))
    : undefined

export const statusLine = (status: string) => (status ? html`<div>${caseBadge(status)}</div>` : nothing)

export interface Somebody {
  fullName: string
  employeeCode: string
  designation?: string
  photo: string
}

const nameOf = ({ fullName, employeeCode }: Somebody) =>
  fullName && employeeCode ? `${fullName} (${employeeCode})` : fullName || '-'

/** For the question before something is sent: two people may have the same name. */
export const personLine = (person: Somebody) => inOneLine(nameOf(person), person.designation)

export const personRow = (person: Somebody) => html`
  <div class="item p-0">
    ${avatar(person.fullName, faceOf(person.employeeCode, person.photo))}
    <span>
      <b>${nameOf(person)}</b>
      <small>${person.designation}</small>
    </span>
  </div>`

export const heading = (title: string) => html`<h2 class="mt-2">${t(title)}</h2>`

export const caseFacts = (values: Record<string, unknown>) => facts(values, { missing: '-', isInPairs: true })

/** What somebody has written, to read. The label is given translated. */
export const passage = (label: string, text: string) =>
  html`<div><small class="d-block">${label}</small>${lines(text || '-')}</div>`

/** A part set into a popup; the name is given translated. */
export const inset = (name: string, content: unknown) =>
  html`<div class="box p-3" role="group" aria-label=${name}><div class="form flex-fill">${content}</div></div>`

/** One of several like parts of a form, under its name; with `remove` it can be taken away. */
export const formPart = (name: string, remove: (() => unknown) | undefined, content: unknown) => html`
  <div class="form" role="group" aria-label=${name}>
    <div class="head m-0">
      <h2>${name}</h2>
      ${
        remove
          ? html`<button class="btn btn-icon" type="button" aria-label=${`${t('Delete')} ${name}`} @click=${remove}>
              <i class="bi bi-trash"></i>
            </button>`
          : nothing
      }
    </div>
    ${content}
  </div>`
