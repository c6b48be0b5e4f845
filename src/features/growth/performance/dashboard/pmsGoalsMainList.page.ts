/*
 * Draws a card for each container that the board's server call returns, with two ways into it. The
 * card itself opens a copy marked as viewed, and the button opens the container as it came. The
 * list is taken from pmsTempData if the classic dashboard has just left one there, and is
 * otherwise fetched.
 */
import { sessionVars } from '#base/vars'
import { track } from '#device/analytics'
import { html, t, View } from '#frame/view'
import { quiet } from '#server/servers'
import { Fetched, failedLine } from '#ui/states'
import { type Container, closeContainer, isModerated } from '../shared/container'
import { containerCard } from '../shared/containerCard'
import { getPolicyDetails } from '../shared/pms.server'
import { stepActions } from '../shared/toWork'
import { pmsDashBoard } from './dashboard.server'
import { addressOf, showContainer } from './openers'

function card(container: Container) {
  const label = isModerated(container) ? 'View' : stepActions[container.Type]
  // An evaluation has no address once it is marked as viewed, so hasNoPage is true for it, and a
  // tap ends in the dialog of showContainer.
  const viewed = { ...container, isView: true }
  return containerCard(container, {
    onOpen() {
      track('PMS', 'GoalDetails', 'GoalDetails')
      showContainer(viewed, 'board')
    },
    hasNoPage: !addressOf(viewed, 'board'),
    action: label ? { label: t(label), run: () => showContainer(container, 'board') } : undefined,
  })
}

/** The board: all that waits for the user. A tap shows a sheet, its button opens it for work. */
export default class PmsGoalsMainList extends View {
  private containers = new Fetched(this, async () => {
    const fresh = sessionVars.pmsTempData
    // Emptied at once, so that a later load asks the server instead of showing the old list. An
    // empty array still counts as fresh, since `??` passes over just null and undefined.
    sessionVars.pmsTempData = undefined
    return fresh ?? pmsDashBoard(quiet)
  })

  /** The gates need a policy's dates. */
  private policies = new Fetched(this, getPolicyDetails)

  override init() {
    closeContainer()
  }

  override render() {
    return html`<main class="app-main stack">
      ${this.containers.show(
        all => html`${failedLine(this.policies, t('The appraisal policy did not load'))}${all.map(card)}`,
        {
          empty: {
            title: t('Nothing is waiting for you'),
            text: t('Goal sheets appear here when it is your turn.'),
          },
        },
      )}
    </main>`
  }
}
