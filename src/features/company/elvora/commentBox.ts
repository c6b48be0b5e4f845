/*
 * Gives a host view the form for commenting on a ticket: show draws it, and offer is asked before
 * the ticket is left and answers whether the host may go on. Both ways of adding end in send,
 * which posts the comment, empties form and files, and then calls onAdded. The ticket is read
 * through opened at each use, so a change in the host is picked up.
 */
import { textMessages } from '#base/texts'
import { confirm } from '#frame/popups'
import { type AnyView, html, nothing, t } from '#frame/view'
import { field, tick } from '#ui/field'
import { Form } from '#ui/form'
import { allowing } from '#ui/typing'
import { addComment, type Opened } from './elvora.server'
import { filesOf, tellTicketDone } from './parts'
import { isDesk } from './rules'

const title = () => t(textMessages.messageTitle.ohSnapTitle)

const elvoraAlphanumericSplCharAllowed = allowing(/[^<>]/)

/** Where a comment on the open ticket is written. It waits while the ticket is updated. */
export function commentBox(host: AnyView, opened: () => Opened, onAdded: () => unknown) {
  // The name under which the draft is kept holds the ticket's id, so drafts of two tickets don't
  // mix.
  const form = new Form(host, { comment: '', notifyEmp: false }, undefined, {
    keepAs: () => `comment on ticket ${opened().helpid}`,
  })
  const files = filesOf(host)

  const send = async () => {
    const { helpid, usertype } = opened()
    await form.send(({ comment, notifyEmp }) =>
      addComment({
        helpdeskId: helpid,
        userType: usertype,
        comment: comment.trim(),
        notifyEmp,
        attachments: files.data,
      }),
    )
    // If form.send rejects, nothing from here on runs, and text and files stay for another try.
    form.reset()
    // The files aren't among the form's values, so the reset alone would leave them for the next
    // comment.
    files.clear()
    onAdded()
    await tellTicketDone('Your comment has been added.')
  }

  const submit = async () => {
    if (!form.check()) return
    const question = t('Are you sure you want to add this comment?')
    // Only desk users are shown the tick, so only they are warned when it is left empty.
    const isSilent = isDesk(opened().usertype) && !form.values.notifyEmp
    const message = isSilent ? `${question} ${t('The employee will not be notified.')}` : question
    if (await confirm({ title: title(), message, btnText: t('Okay') })) await send()
  }

  /** Offers to add what is written before the ticket gives way; false where it can't be added as it is. */
  const offer = async () => {
    if (!form.values.comment.trim()) return true
    if (!form.check()) return false
    const isWanted = await confirm({
      title: t('Your comment is not on the ticket yet.'),
      btnText: t('Add comment'),
      cancelText: t('Not now'),
    })
    if (isWanted) await send()
    // "Not now" also lets the ticket go on; the text simply stays in the form.
    return true
  }

  // Clear looks at the raw text and "Add comment" at the trimmed one, so mere blanks can be
  // cleared but not sent.
  const show = () => html`<div class="form mt-3">
    ${field({ label: t('Your comment'), type: 'textarea', typing: elvoraAlphanumericSplCharAllowed, ...form.bind('comment') })}
    ${files.show()}
    ${isDesk(opened().usertype) ? tick({ label: t('Notify the employee'), ...form.bind('notifyEmp') }) : nothing}
    <div class="d-flex gap-2">
      <button class="btn btn-light flex-fill" ?disabled=${!form.values.comment} @click=${() => form.set({ comment: '' })}>${t('Clear')}</button>
      <button class="btn btn-light flex-fill" ?disabled=${!form.values.comment.trim()} @click=${submit}>${t('Add comment')}</button>
    </div>
  </div>`

  return { show, offer }
}
