/*
 * Draws comments as a list and the button that leads to them. The rows keep the order of the
 * array, so a caller that wants the newest first has to turn it round beforehand. Deleting goes
 * through the callback the caller passes in: a row shows its button to the comment's own writer,
 * asks for confirmation and then leaves both the request and the reload to that callback.
 */
import { sessionVars } from '#base/vars'
import { confirm } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { momentName } from '#ui/dayName'
import { avatar } from '#ui/person'
import { faceOfNumber } from '../../shared/people'
import type { SheetComment } from './comments.server'

/**
 * Text, name and date must be given and the rest may be missing, so a comment that didn't come
 * through `sheetComment` can be listed too.
 */
export type ListedComment = Pick<SheetComment, 'Comments' | 'CreatedByName' | 'CreatedDate'> &
  Partial<SheetComment> & {
    /** Who wrote it and when, where it isn't the name over the date. */
    authorLine?: string
  }

type Remove = (id: Id) => unknown

/**
 * Without a yes in the popup nothing is sent. A failing `remove` isn't caught here, so its error
 * goes on to the caller.
 */
async function askToDelete(id: Id, remove: Remove) {
  const message = t('Are you sure you want to delete this comment?')
  if (await confirm({ title: t('Confirm?'), message, btnText: t('Delete'), isDanger: true })) await remove(id)
}

/**
 * `authorLine` replaces both the name and the date: where it is set, `CreatedDate` isn't drawn
 * even if it is there. A comment without an `Id`, or with 0, gets no delete button, since there
 * would be nothing to name in the request.
 */
function commentRow(
  { Id, Comments, CreatedById, CreatedByName, CreatedDate, authorLine }: ListedComment,
  remove?: Remove,
) {
  const isOwn = isSameId(CreatedById, sessionVars.pmsAuthenticationDetails?.EmployeeId)
  return html`<li class="box align-items-start py-2">
    ${avatar(CreatedByName, faceOfNumber(CreatedById ?? ''), 'sm')}
    <div class="flex-fill text-break">
      <p class="m-0" style="white-space: pre-line">${Comments}</p>
      <small>${authorLine ?? CreatedByName}</small>
      ${CreatedDate && !authorLine ? html`<small>${momentName(CreatedDate)}</small>` : nothing}
    </div>
    ${
      remove && Id && isOwn
        ? html`<button
            class="btn btn-icon flex-shrink-0"
            type="button"
            aria-label=${t('Delete comment')}
            @click=${() => askToDelete(Id, remove)}
          >
            <i class="bi bi-trash"></i>
          </button>`
        : nothing
    }
  </li>`
}

/** Comments in the order given. With `remove` the user can delete their own. */
export const commentList = (comments: ListedComment[], remove?: Remove) =>
  comments.length
    ? html`<ul class="stack list-unstyled m-0">${comments.map(one => commentRow(one, remove))}</ul>`
    : html`<p class="small text-center m-0">${t('No Comments to display')}</p>`

/** Opens the comments of what is named, and tells how many there are, where that is known. */
export const commentsButton = (
  name: string,
  count: number | undefined,
  onClick: () => unknown,
) => html`<button
  class="btn btn-light btn-sm"
  aria-label=${`${t('Comments')}: ${name}${count === undefined ? '' : `, ${count}`}`}
  @click=${onClick}
>
  <i class="bi bi-chat"></i>${count}
</button>`
