/*
 * Defines how a goal comment is read from a reply, checked while it is typed, and drawn in a
 * thread. The checks give a message for a fault and something falsy for a text that can be sent.
 */
import { html, nothing, type TemplateResult } from 'lit'
import { textValidation } from '#base/checks'
import { joinNames } from '#base/lines'
import { t } from '#base/translate'
import { id, named, type Read, record, text } from '#server/read'
import { momentOrDay } from '#server/readDates'
import { dayName } from '#ui/dayName'

/**
 * The text may come under either of two names; the rest of the code sees `Comments` alone.
 */
export const comment = record({
  Comments: named(['Comments', 'Comment'], text),
  CreatedById: id,
  CreatedByName: text,
  CreatedDate: momentOrDay('YYYY-MM-DD'),
})
export type GoalComment = Read<typeof comment>

/** Which characters a comment can't hold. */
export const refusedIn = (typed: string) => {
  // Each character is tested by itself and named once, in the order typed: if # is refused, "a#b#"
  // gives "#".
  const characters = [...new Set(typed)].filter(textValidation).join(' ')
  return characters && t('Please take out: {characters}', { characters })
}

/** Why a typed comment can't be sent. */
export const commentFault = (typed: string) =>
  (!typed.trim() && 'Enter comment text.') ||
  (textValidation(typed) &&
    joinNames(
      t('In comment text field special characters other than ,!=&%*_+$?;/-. are not allowed.'),
      refusedIn(typed),
    ))

/**
 * The date and its brackets are left out where the comment has none.
 */
const byAndOn = ({ CreatedByName, CreatedDate }: GoalComment) =>
  `- ${CreatedByName}${CreatedDate ? ` (${dayName(CreatedDate)})` : ''}`

/** Comments in the order given, each over its author's line. */
export const commentThread = <C extends GoalComment>(
  comments: C[],
  authorLine: (one: C) => unknown = byAndOn,
): TemplateResult | typeof nothing =>
  comments.length
    ? html`<ul class="stack list-unstyled m-0">
        ${comments.map(
          one => html`<li class="box d-block py-2">
            <p class="m-0" style="white-space: pre-line">${one.Comments}</p>
            <small class="text-end mt-1">${authorLine(one)}</small>
          </li>`,
        )}
      </ul>`
    : nothing
