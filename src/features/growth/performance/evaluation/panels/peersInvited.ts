/*
 * Follows the employee's invites to peers while their own evaluation is open to edit and peers'
 * feedback has a weight for the grade, and from that offers the warning and the button that the
 * evaluation shows.
 */
import { type AnyView, html, t } from '#frame/view'
import { Following } from '#ui/following'
import { openPeersFeedback } from '../../peers/openPeersFeedback'
import { getMyInvitesStatus } from '../../peers/peers.server'
import { type Container, isReadOnly } from '../../shared/container'
import { gradeWeights } from '../../shared/grades'
import { levels } from './scores'

/** Whether an employee who evaluates themselves has asked anybody for the feedback that counts with it. */
export class PeersInvited {
  readonly #invites
  readonly #weight

  constructor(host: AnyView, container: Container | undefined, grade: () => string | undefined) {
    this.#weight = () => gradeWeights(grade() ?? '').peers
    this.#invites = new Following(
      host,
      () => container?.LevelId === levels.employee && !isReadOnly(container) && this.#weight(),
      getMyInvitesStatus,
    )
  }

  /**
   * False until the invites are there, so no warning appears while they load. An empty list counts
   * as missing, since `every` is true for it, and so does one with nothing but rejections; a
   * single invite in another state ends it.
   */
  get isMissing() {
    return !!this.#invites.value?.every(({ InviteStatus }) => InviteStatus === 'Rejected')
  }

  /** What would be lost. */
  get loss() {
    if (!this.isMissing) return undefined
    const weight = this.#weight()
    return t("Peers' feedback is {weight}% of the total score, and nobody is invited to give it yet.", {
      weight,
    })
  }

  invitation() {
    return html`<small>${this.loss}</small>
      <button class="btn btn-light" type="button" @click=${openPeersFeedback}>${t('Invite colleagues')}</button>`
  }
}
