import { askLogout } from '#frame/menu'
import { showPopupIfBuilt } from '#frame/popups'
import { isBuilt } from '#frame/screens'
import { html, nothing, state, t, View } from '#frame/view'
import { onceALogin } from '#session/once'
import { settings } from '#session/settings'
import { sessionVars } from '#session/vars'
import { openWebModule } from '#session/webModule'
import { icon } from '#ui/icon'
import { getPromotionOptOutData, type PromotionOptOut } from './home.server'

declare global {
  interface Views {
    homeLinks: HomeLinks
  }
  interface SessionVars {
    promotionOptOutData: PromotionOptOut
  }
}

const readPromotion = onceALogin(async () => {
  sessionVars.promotionOptOutData = await getPromotionOptOutData()
})

const link = (sign: unknown, label: string, open: () => void) => html`
  <button class="list-group-item list-group-item-action" @click=${open}>
    <span class="icon">${sign}</span><span><b>${label}</b></span>
  </button>`

/** What concerns few people, or is needed seldom; the last is the way out. */
export default class HomeLinks extends View {
  @state() private canOptOut = false

  override init() {
    if (!isBuilt('popup', 'promotionOptOutView')) return
    readPromotion()
      .then(() => {
        this.canOptOut = !!sessionVars.promotionOptOutData?.promotionExercise.canOptOut
      })
      .catch(() => {})
  }

  private optOut() {
    const { transactionId } = sessionVars.promotionOptOutData!.promotionExercise
    showPopupIfBuilt('promotionOptOutView', { transactionId })
  }

  override render() {
    const travel = 'travelmanagementambra'
    return html`
      <div class="list-group mt-4">
        ${this.canOptOut ? link(icon('slash-circle'), t('Opt out of promotion'), () => this.optOut()) : nothing}
        ${
          settings.isAmbraApp
            ? html`
                ${link(icon('calendar-range'), t('Joining period'), () => openWebModule(travel, 'joiningPeriod'))}
                ${link(icon('calendar-check'), t('Approve joining periods'), () => openWebModule(travel, 'approveJoiningPeriod'))}`
            : nothing
        }
        ${link(icon('box-arrow-right'), t('Log out'), askLogout)}
      </div>`
  }
}
