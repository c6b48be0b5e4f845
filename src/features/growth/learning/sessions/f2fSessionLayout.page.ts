/*
 * Shows a course's classroom sessions as cards and signs the learner up for one. `standing`
 * decides for each card whether it carries a badge or a button. After a sign-up the session on
 * show is marked at once, and `refreshView` then fetches the list again and merges it with what
 * the page already knows.
 */
import { now } from '#base/clock'
import { formatDate } from '#base/formatDate'
import { confirm } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, nothing, t } from '#frame/view'
import { badge } from '#ui/badge'
import { facts } from '#ui/facts'
import { Fetched } from '#ui/states'
import { CoursePage } from '../courses/coursePage'
import { convertDate } from './convertDate'
import { type ClassroomSession, fetchCourseSessions, signUp } from './sessions.server'

/** With its weekday: there is no way back from a Sunday. */
const dated = (time?: number) =>
  time && `${formatDate(new Date(time), { weekday: 'short' })} ${convertDate(time)}`

/** Why the learner can't sign up. */
function standing({ is_signedup, timefinish, seats_left }: ClassroomSession) {
  // The order counts: a session that the learner has signed up for says so, even when it is over
  // or full.
  if (is_signedup) return badge('success', 'Signed up')
  if (timefinish && timefinish < now()) return badge('secondary', 'Over')
  // Only an exact 0 means full; where the number of seats is missing, signing up stays open.
  if (seats_left === 0) return badge('warning', 'Full')
}

/** Who has come to it can still sign up. Without its end nobody can tell whether it is over. */
const isUnderWay = ({ timestart, timefinish }: ClassroomSession) =>
  !!timestart && !!timefinish && timestart <= now()

/** What a course teaches in a classroom: its dated sessions, to sign up for. */
export default class F2fSessionLayout extends CoursePage {
  private sessions = new Fetched(this, () => fetchCourseSessions(this.handed.id))

  private async signMeUpForF2f(session: ClassroomSession) {
    const about = [session.name, dated(session.timestart), t("You can't give your place back in the app.")]
    const isSure = await confirm({
      title: t('Sign up for this session?'),
      message: about.filter(Boolean).join('\n'),
      btnText: t('Sign up'),
    })
    if (!isSure) return
    // If this fails, nothing below runs: no mark, no message of success, and the button stays.
    await signUp(session.id)
    // Marks the very object that the list holds, so the button goes even when the refresh brings
    // nothing, and `isKnown` finds the mark later.
    session.is_signedup = true
    this.requestUpdate()
    toastrMessage({ type: 'success', message: t('You are signed up. “My learning plan” shows the day.') })
    await this.refreshView()
  }

  /** The list on show stays where no new one comes. */
  private async refreshView() {
    // A failure becomes undefined here: the sign-up itself has worked, so no error is to follow
    // it.
    const sessions = await fetchCourseSessions(this.handed.id).catch(() => undefined)
    if (!sessions) return
    // An empty reply does not replace the list either; it only brings a notice.
    if (!sessions.length) return toastrMessage({ type: 'error', message: t('Sessions unavailable.') })
    const isKnown = (id: string) => this.sessions.value?.some(one => one.id === id && one.is_signedup)
    // The new list is built in full before it takes the old one's place, so `isKnown` still reads
    // the old one. The old mark fills in only where the reply says nothing of signing up; a false
    // from the server stands.
    this.sessions.value = sessions.map(session => ({
      ...session,
      is_signedup: session.is_signedup ?? isKnown(session.id),
    }))
    this.requestUpdate()
  }

  private card = (session: ClassroomSession) => {
    const name = session.name || t('Session')
    // One value rules both places: with a badge there is no button, without one the card may say
    // that the session is in progress and offers the sign-up.
    const closed = standing(session)
    return html`<article class="card card-body gap-3" aria-label=${name}>
      <div class="d-flex align-items-center justify-content-between gap-2"><h3 class="h2">${name}</h3>${closed ?? (isUnderWay(session) ? badge('primary', 'In progress') : nothing)}</div>
      ${facts(
        {
          Starts: dated(session.timestart),
          Ends: dated(session.timefinish),
          Venue: session.venue,
          Trainer: session.trainer_name,
          'Seats left': session.seats_left,
        },
        { isInPairs: true },
      )}
      ${closed ? nothing : html`<button class="btn btn-light" @click=${() => this.signMeUpForF2f(session)}>${t('Sign up')}</button>`}
    </article>`
  }

  override render() {
    return html`<main class="app-main">
      <h2 class="mb-3">${this.handed.fullname || t('Course')}</h2>
      ${this.sessions.show(all => html`<div class="stack">${all.map(this.card)}</div>`, {
        empty: { title: t('Sessions unavailable.') },
      })}
    </main>`
  }
}
