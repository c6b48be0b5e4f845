/*
 * Draws the parts of a post that its card and its detail share: heading, standing, event, text,
 * media, documents and reactions. `postBody` puts the upper parts together, and `postReactions`
 * adds the like and bookmark buttons below. The templates read the `WallPost` directly and keep no
 * state; taps go to the functions in `actions`, which change the post and ask for a redraw.
 */
import { dotted, inOneLine } from '#base/lines'
import { saveAndOpen } from '#device/files'
import { showSecondPopup } from '#frame/popups'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { badge } from '#ui/badge'
import { clockText, dayName, dayText, momentName } from '#ui/dayName'
import { fileNameIn } from '#ui/documents'
import { avatar, faceOf } from '#ui/person'
import { downloadOf } from '#ui/storedAttachment'
import { actionsFor, showMenu, toggleBookmark, toggleLike } from './actions'
import { carousel } from './carousel'
import { eventNameOf, type WallPost } from './post.server'
import { wallVideo } from './wallVideo'
import { zoomPicture } from './zoomPicture'

type Part = TemplateResult | typeof nothing

/** Tells two posts of the same person apart, on the next day as well. */
export const postName = ({ employeeName, postedAt }: WallPost) =>
  inOneLine(employeeName, dayText(postedAt), clockText(postedAt))

/**
 * Many posts on one page have the same buttons, so the label for screen readers also says whose
 * post it is and from when.
 */
const named = (action: string, post: WallPost) => `${t(action)}: ${postName(post)}`

/**
 * A post without a group name is shown as the organisation's. The menu button appears only if
 * `actionsFor` offers this user something.
 */
const heading = (post: WallPost, before: Part) => html`
  <div class="item">
    ${before} ${avatar(post.employeeName, faceOf(post.employeeCode, post.profilePic))}
    <span>
      <b>${post.employeeName}</b>
      <small>${dotted(momentName(post.postedAt), post.groupName || t('Organisation.'))}</small>
    </span>
    ${
      actionsFor(post).length
        ? html`<button class="btn btn-icon" type="button" data-word=${t('More')} aria-label=${named('More', post)} @click=${() => showMenu(post)}>
            <i class="bi bi-three-dots-vertical"></i>
          </button>`
        : nothing
    }
  </div>`

/**
 * Waiting and rejected come before reported, so at most one badge is shown. An approved post has
 * none unless it was reported.
 */
function standing({ status, isReported }: WallPost) {
  if (status === 'Pending') return html`<div>${badge('warning', 'Pending')}</div>`
  if (status === 'Rejected') return html`<div>${badge('danger', 'Rejected')}</div>`
  return isReported ? html`<div>${badge('secondary', 'Reported')}</div>` : nothing
}

const eventBox = (post: WallPost) => html`
  <p class="box">
    <i class="bi bi-calendar-event text-primary"></i>
    <span><b>${eventNameOf(post)}</b><small>${dayName(post.eventExpiryDate)}</small></span>
  </p>`

/**
 * A double tap can only add a like, never take one back, and does nothing on a post that is not
 * approved. Pictures are numbered by their place among all media: after one video, the first
 * picture is "Picture 2".
 */
function media(post: WallPost) {
  const onDoubleTap = () => post.status === 'Approved' && !post.isLiked && toggleLike(post)
  return carousel(
    post.postURL.map(({ isVideo, fileName }, index) =>
      isVideo
        ? wallVideo(fileName)
        : zoomPicture({ address: fileName, label: `${t('Picture')} ${index + 1}`, onDoubleTap }),
    ),
  )
}

/**
 * A document without a name of its own is called by the file name in its address, both on the
 * button and when saved.
 */
export const documentsOf = ({ documents }: WallPost) =>
  documents.map(({ fileName: address, name: given }) => {
    const name = given || fileNameIn(address)
    return html`<button
      class="box border-0 text-start"
      type="button"
      aria-label=${downloadOf(name)}
      @click=${() => saveAndOpen({ address, name })}
    >
      <i class="bi bi-file-earmark-text"></i>
      <span class="flex-fill text-truncate">${name}</span>
      <i class="bi bi-download text-primary"></i>
    </button>`
  })

/** Who wrote what, on the card and in the detail. They differ in how they show the `text`. */
export const postBody = (post: WallPost, text: unknown, before: Part = nothing) => html`
  ${heading(post, before)} ${standing(post)} ${post.isEvent ? eventBox(post) : nothing}
  ${post.content ? html`<div class="wall-text">${text}</div>` : nothing}
  ${media(post)} ${documentsOf(post)}`

/**
 * Only 1 takes the singular, so 0 reads as several.
 */
export const postCount = (count: number, one: string, several: string) =>
  `${count} ${t(count === 1 ? one : several)}`

/**
 * A count of 0 hides the button that opens the list of likes, as there is nobody to show. An
 * unknown count keeps it under the words "Liked by", and 3 reads "3 likes". The pressed state of
 * both toggles is also given in `aria-pressed`, since the filled icon alone says nothing to a
 * screen reader.
 */
export const postReactions = (post: WallPost, comments: Part = nothing) => html`
  <div class="wall-reactions">
    <button class="btn btn-icon" type="button" data-word=${t('Like')} aria-label=${named('Like', post)} aria-pressed=${post.isLiked} @click=${() => toggleLike(post)}>
      ${post.isLiked ? html`<i class="bi bi-heart-fill"></i>` : html`<i class="bi bi-heart"></i>`}
    </button>
    ${
      post.likeCount === 0
        ? nothing
        : html`<button
            class="btn btn-link btn-sm ps-0 pe-2"
            type="button"
            @click=${() => showSecondPopup('socialWallLikeList', { post })}
          >
            ${post.likeCount ? postCount(post.likeCount, 'like', 'likes') : t('Liked by')}
          </button>`
    }
    ${comments}
    <button
      class="btn btn-icon ms-auto"
      type="button"
      data-word=${t('Bookmark')} aria-label=${named('Bookmark', post)}
      aria-pressed=${post.isBookmarked}
      @click=${() => toggleBookmark(post)}
    >
      ${post.isBookmarked ? html`<i class="bi bi-bookmark-fill"></i>` : html`<i class="bi bi-bookmark"></i>`}
    </button>
  </div>`
