/*
 * Renders the list of links that closes the home page: opting out of a promotion, the joining
 * periods in the Ambra app, the greetings if there are wishes, and logging out. Only the first
 * depends on a request of its own, so the rest can be used while that is pending or has failed; a
 * failure gets a line below the list.
 */
import { onceALogin } from '#base/once'
import { settings } from '#base/settings'
import {
  getPromotionOptOutData,
  type PromotionExercise,
} from '#features/career/promotionOptOut/optOut.server'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { askLogout } from '#session/askLogout'
import { openWebModule } from '#session/webModule'
import { icon } from '#ui/icon'
import { Fetched, failedLine } from '#ui/states'
import { hasWishes, showAllWishes } from '../wishes/occasions'

/**
 * Remembered for the login, so opening home again doesn't repeat the request; whatever may change
 * the answer has to call `forget()`.
 */
const readPromotion = onceALogin(async () => (await getPromotionOptOutData()).promotionExercise)

const link = (sign: unknown, label: string, open: () => void) => html`
  <button class="list-group-item list-group-item-action" @click=${open}>
    <span class="icon">${sign}</span><span><b>${label}</b></span>
  </button>`

/** What concerns few people, or is needed seldom; the last is the way out. */
export default class HomeLinks extends View {
  private promotion: Fetched<PromotionExercise> = new Fetched(this, readPromotion)

  /**
   * Handed to the popup as its callback. `forget()` comes first, because loading anew would
   * otherwise get the remembered answer and keep offering the link.
   */
  private readAgain = () => {
    readPromotion.forget()
    return this.promotion.loadAnew()
  }

  /**
   * Without an answer, be it pending or failed, there is no value and hence no link.
   */
  private optOutLink() {
    const exercise = this.promotion.value
    if (!exercise?.canOptOut) return nothing
    return link(icon('slash-circle'), t('Opt out of promotion'), () =>
      showPopup('promotionOptOutView', { ...exercise, handleCallback: this.readAgain }),
    )
  }

  override render() {
    const travel = 'travelmanagementambra'
    return html`
      <div class="list-group mt-4 mb-2">
        ${this.optOutLink()}
        ${
          settings.isAmbraApp
            ? html`
                ${link(icon('calendar-range'), t('Joining period'), () => openWebModule(travel, 'joiningPeriod'))}
                ${link(icon('calendar-check'), t('Approve joining periods'), () => openWebModule(travel, 'approveJoiningPeriod'))}`
            : nothing
        }
        ${
          hasWishes()
            ? link(icon('balloon'), t('Greetings'), () => {
                showAllWishes()
                navigate('wishes')
              })
            : nothing
        }
        ${link(icon('box-arrow-right'), t('Log out'), askLogout)}
      </div>
      ${failedLine(this.promotion, t('Could not check whether you may opt out of a promotion'))}`
  }
}
