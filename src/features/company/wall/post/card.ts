/*
 * Draws one wall post as an article: its body, then either the controls handed in or, for an
 * approved post, the reactions with a button that opens it. A post without controls that is
 * pending or rejected gets nothing under its body.
 */
import { lines } from '#base/lines'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { hasComments } from '../wall.server'
import { openPost } from './actions'
import { postBody, postCount, postName, postReactions } from './body'
import type { WallPost } from './post.server'

function opener(post: WallPost) {
  // With comments on, a closed post that has 3 comments still shows their number; closed with
  // none, it reads Open.
  const label = post.commentCount ? postCount(post.commentCount, 'comment', 'comments') : t('Comment')
  return html`<button class="btn btn-link btn-sm px-2" @click=${() => openPost(post)}>
    ${hasComments() && (post.commentCount || !post.isCommentOff) ? html`<i class="bi bi-chat"></i>${label}` : t('Open')}
  </button>`
}

/** What an approver gets on a post that waits. */
interface Controls {
  tick: TemplateResult
  buttons: TemplateResult
}

export const postCard = (post: WallPost, controls?: Controls) => html`
  <article class="card wall-post ${controls ? 'wall-judged' : ''}" aria-label=${postName(post) || t('Post')}>
    ${postBody(post, lines(post.content), controls?.tick)}
    ${controls?.buttons ?? (post.status === 'Approved' ? postReactions(post, opener(post)) : nothing)}
  </article>`
