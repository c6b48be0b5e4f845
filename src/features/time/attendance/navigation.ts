/*
 * Draws the strip of links that joins the attendance pages and marks the one now open. The tabs
 * are a fixed list, and each drawing asks anew which of them are offered. The strip is an element
 * of its own, so that coming onto a page can reset fromPage, which the timecard tab sets again
 * when tapped.
 */
import { ifDefined } from 'lit/directives/if-defined.js'
import { ref } from 'lit/directives/ref.js'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { latestFeature } from '#frame/latestFeature'
import type { Address } from '#frame/pages'
import { html, type TemplateResult, t, View } from '#frame/view'
import { reveal } from '#ui/tabs'

declare global {
  interface SessionVars {
    /** "myswipes" while the timecard was reached from these tabs; it shows them only then. */
    fromPage: string
  }
}

interface Tab {
  label: string
  route: Address
  page: string
  /**
   * A tab without this is offered to everyone.
   */
  isOffered?: () => boolean
  onClick?: () => void
}

const tabs: Tab[] = [
  { label: 'Calendar', route: 'my_swipes', page: 'mySwipes' },
  {
    label: 'Leave',
    route: 'leaveNavigation',
    page: 'applyLeave',
    isOffered: () => sessionVars.pageNavigationObject?.LMS === 'Y',
  },
  {
    label: 'Timecard',
    route: 'timecard',
    page: 'timecardLayout',
    // The click handler runs before the browser follows the link, so the timecard finds the value
    // already set when it opens.
    onClick: () => {
      sessionVars.fromPage = 'myswipes'
    },
  },
  { label: 'Holidays', route: 'holiday_list', page: 'holidayList' },
  {
    label: 'Team',
    route: 'team_attendance',
    page: 'teamAttendance',
    // Only a count of exactly 0 hides the tab; with no user or no count known it is shown.
    isOffered: () => user?.TeamCount !== 0,
    onClick: () => latestFeature('showTeamAttendance'),
  },
]

class AttendanceNavigation extends View {
  override connectedCallback() {
    super.connectedCallback()
    // Whenever the strip is put on a page the mark is taken back, so a later visit to the timecard
    // by another way doesn't pass for one from these tabs.
    sessionVars.fromPage = ''
  }

  override render() {
    return html`<nav class="strip mb-2" aria-label=${t('Attendance')}>
      ${tabs
        .filter(({ isOffered }) => isOffered?.() ?? true)
        .map(({ label, route, page, onClick }) => {
          const isCurrent = page === sessionVars.currentPage
          return html`<a
            class="chip d-flex align-items-center ${isCurrent ? 'active' : ''}"
            href="#${route}"
            aria-current=${ifDefined(isCurrent ? 'page' : undefined)}
            ${ref(isCurrent ? reveal : undefined)}
            @click=${onClick}
            >${t(label)}</a
          >`
        })}
    </nav>`
  }
}

// The tag must be registered under the very name used in the template below, or the browser would
// leave an empty element there.
customElements.define('hr-attendance-navigation', AttendanceNavigation)

/** The way between the pages about attendance. */
export const attendanceNavigationView = (): TemplateResult =>
  html`<hr-attendance-navigation class="d-block"></hr-attendance-navigation>`
