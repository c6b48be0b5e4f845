/*
 * Draws posts with their reactions, alone or gathered in a folding card for their competency.
 * `postsCard` asks `actions` anew for each post and passes the answer to `postItem`, which draws
 * buttons only for the callbacks it finds. Pressing one changes nothing here: the caller acts on
 * it and draws the post again. Only the count of reactions acts by itself, opening the popup that
 * names the people.
 */
import './postCard.css'
import { isOwnCode } from '#base/identity'
import { lines } from '#base/lines'
import { showPopup } from '#frame/popups'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { momentName } from '#ui/dayName'
import { foldingCard } from './foldingCard'
import type { AgilePost } from './posts'
import { type AgileReactionKind, agileReactionIcon, reactionKinds } from './reactions'

/**
 * A callback left out takes its buttons away, so a post without either can only be read.
 */
interface Actions {
  onReact?: (kind: AgileReactionKind) => void
  onDelete?: () => void
}

/**
 * The user's own reaction is found by employee code, and just the first match counts. If it is
 * "Clap", that button alone looks pressed; a kind outside `reactionKinds` marks none. Pressing the
 * marked kind calls `onReact` as well, so the caller decides what a second press means.
 */
function reactButtons(
  { employeesListThoseLikePost: reactions }: AgilePost,
  onReact: (kind: AgileReactionKind) => void,
) {
  const own = reactions.find(({ EmployeeCode }) => isOwnCode(EmployeeCode))
  return reactionKinds.map(kind => {
    const isOwn = own?.ReactDescription === kind
    return html`<button
      class="btn btn-icon ${isOwn ? 'btn-primary' : ''}"
      aria-label=${t(kind)}
      aria-pressed=${isOwn}
      @click=${() => onReact(kind)}
    >
      ${agileReactionIcon(kind)}
    </button>`
  })
}

/**
 * Without reactions there is plain text, as the popup would be empty. One reaction reads in the
 * singular, two or more in the plural. The popup gets the same list that was counted, so the two
 * agree.
 */
function whoReacted({ employeesListThoseLikePost: reactions }: AgilePost) {
  if (!reactions.length) return html`<small class="me-auto">${t('No reactions yet')}</small>`
  return html`<button
    class="btn btn-link btn-sm px-0 me-auto"
    @click=${() => showPopup('peopleWhoReactOnPost', { peopleWhoReactOnSelectedPost: reactions })}
  >
    ${reactions.length} ${t(reactions.length > 1 ? 'reactions' : 'reaction')}
  </button>`
}

/** A post with its reactions, for a card. */
export const postItem = (post: AgilePost, { onReact, onDelete }: Actions = {}) => html`
  <article class="agile-post" aria-label=${post.Comments.trim() || t('Post')}>
    <p class="m-0">${lines(post.Comments)}</p>
    <small>${momentName(post.CreateDate)}</small>
    <div class="d-flex flex-wrap align-items-center justify-content-end">
      ${whoReacted(post)} ${onReact ? reactButtons(post, onReact) : nothing}
      ${
        onDelete
          ? html`<button class="btn btn-icon" aria-label=${t('Delete post')} @click=${onDelete}><i class="bi bi-trash"></i></button>`
          : nothing
      }
    </div>
  </article>`

/**
 * Just the fields that the card reads, so a row with more of them fits too.
 */
interface Competency {
  CompetencyName: string
  CompetencyDescription: string
  CompetencyPosts: AgilePost[]
}

/** A competency that opens to its posts; `below` stands under them. */
export const postsCard = (
  { CompetencyName, CompetencyDescription, CompetencyPosts }: Competency,
  {
    actions,
    below,
    isOpen,
  }: { actions?: (post: AgilePost) => Actions; below: TemplateResult; isOpen?: boolean },
) =>
  foldingCard(
    {
      picture: html`<span class="icon"><i class="bi bi-lightning-charge"></i></span>`,
      title: CompetencyName || t('Competency'),
      detail: `${CompetencyPosts.length} ${t(CompetencyPosts.length === 1 ? 'Post' : 'Posts')}`,
      isOpen,
    },
    html`${CompetencyDescription ? html`<small>${CompetencyDescription}</small>` : nothing}
      ${CompetencyPosts.map(post => postItem(post, actions?.(post)))} ${below}`,
  )
