/*
 * Draws the two strips of the wall, one of events and one of the most active users. Both take a
 * reading that the page owns and show a placeholder, a failure line, nothing or the tiles,
 * according to its state. Opening an event first loads the events again, so the reading shared
 * with the page is brought up to date at the same time.
 */
import { loading } from '#frame/loader'
import { tell } from '#frame/popups'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { isSameId } from '#server/read'
import { dayName } from '#ui/dayName'
import { avatar, faceOf } from '#ui/person'
import { section } from '#ui/section'
import { coming, type Fetched, failedLine } from '#ui/states'
import { openPost } from './post/actions'
import { eventNameOf, type WallPost } from './post/post.server'
import type { ActiveUser } from './wall.server'

/** Keeps the place of a strip on its way: what stands below is not to move from under the finger. */
const toCome = (title: string, card: TemplateResult) =>
  section({ title }, html`<div class="strip placeholder-glow" aria-hidden="true">${card}</div>`)

const eventToCome = html`<div class="item wall-event">
  <span class="icon placeholder"></span>
  <span>
    <b class="placeholder" style="width: 9rem"></b><small class="placeholder placeholder-sm" style="width: 5rem"></small>
  </span>
</div>`

const userToCome = html`<div class="tile wall-user">
  <span class="avatar placeholder"></span><span class="placeholder w-100" style="height: 1.75rem"></span>
</div>`

/** The wall may have stood open for long: an event opens as it is by now. */
async function openEvent({ postID }: WallPost, events: Fetched<WallPost[] | undefined>) {
  // The loader is taken away whether the reading succeeds or not. The event is then looked up by
  // id in the fresh list, because the tapped object may carry an old day.
  await events.load().finally(loading())
  const event = events.value?.find(one => isSameId(one.postID, postID))
  if (event) openPost(event)
  else tell('This event is no longer on the wall.', 'Event')
}

/** A group seldom has events: no place is kept for them. */
export function eventStrip(events: Fetched<WallPost[] | undefined>, isOfGroup: boolean) {
  // Placeholders are for the first reading alone; during a later one the old events stay on
  // screen.
  if (events.isLoading && !events.value) return isOfGroup ? coming : toCome(t('Events'), eventToCome)
  // An empty list and a failed first reading both end here. Events from an earlier reading outlive
  // a failure, because the list is looked at and not the error.
  if (!events.value?.length) return failedLine(events, t('The events did not load'))
  // Arrows come with the third event; two are shown without them.
  return section(
    { title: t('Events'), hasArrows: events.value.length > 2 },
    html`<div class="strip cards_h">
      ${events.value.map(
        event => html`<button class="item wall-event border-0 text-start" @click=${() => openEvent(event, events)}>
          <span class="icon"><i class="bi bi-calendar-event"></i></span>
          <span><b class="text-truncate" dir="auto">${eventNameOf(event) || t('Event')}</b><small>${dayName(event.eventExpiryDate)}</small></span>
        </button>`,
      )}
    </div>`,
  )
}

/** A tile narrows the wall to that author, and widens it again. */
export function activeUserStrip(
  users: Fetched<ActiveUser[]>,
  chosen: string,
  choose: (code: string) => void,
) {
  if (users.isLoading && !users.value) return toCome(t('Most active users'), userToCome)
  // The error is checked before the value, so a failed reading shows its line even where older
  // tiles are still held.
  if (users.error) return failedLine(users, t('The most active users did not load'))
  if (!users.value?.length) return nothing
  // The chosen tile passes an empty code, which widens the wall again. A user without a code gets
  // a disabled tile, and the check for a chosen code keeps it from looking pressed while no author
  // is chosen, when both are empty.
  return section(
    { title: t('Most active users') },
    html`<div class="strip">
      ${users.value.map(({ employeeCode, employeeName, profilePic }) => {
        const isChosen = !!chosen && employeeCode === chosen
        return html`<button
          class="tile wall-user"
          aria-pressed=${isChosen}
          ?disabled=${!employeeCode}
          @click=${() => choose(isChosen ? '' : employeeCode)}
        >
          ${avatar(employeeName, faceOf(employeeCode, profilePic))}${employeeName}
        </button>`
      })}
    </div>`,
  )
}
