/*
 * Shows a card with a greeting, the user's photo and name, the branch that pays the pension, and
 * buttons. The branch comes from one request, whose state drives the rest: while it runs the card
 * may hold room for the answer, after a failure it shows the reason and a retry, and on success it
 * offers to change the photo. The answer is also handed to the photo popup.
 */
import './pensioner.css'
import { getEmployeeName } from '#base/identity'
import { settings } from '#base/settings'
import { user } from '#base/user'
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, type TemplateResult, t, View } from '#frame/view'
import { isNone, isRefusal } from '#server/errors'
import { reasonIn } from '#server/reason'
import { askLogout } from '#session/askLogout'
import { greeting } from '#ui/greeting'
import { avatar } from '#ui/person'
import { Fetched } from '#ui/states'
import { branchName, getPayingBranchDetails } from './payingBranch.server'

/** Who is signed in, and where the pension is paid. */
export default class PensionerCard extends View<{ hasLogout?: boolean }> {
  private paying = new Fetched(this, getPayingBranchDetails)

  /**
   * Passes on what has been loaded so far. Where that is undefined, the popup knows no manager of
   * the own branch who could approve.
   */
  private editPicture = () => showPopup('pensionerEditProfilePopup', { paying: this.paying.value })

  override render(): TemplateResult {
    const { value, error, isLoading, load } = this.paying
    const { attributeUnitDescription = '', attributeUnitCode = '' } = value?.pensionPayingBranch ?? {}
    const branch = branchName(attributeUnitDescription, attributeUnitCode)
    // A pensioner's card has its height at once: the page below must not move under the finger.
    const isAwaited = isLoading && settings.afterLoginNavigationPage === 'pensionerDashboard'
    // So have its failure and the way to try again.
    const refusal = isRefusal(error) ? reasonIn(error.told) : ''
    // An error that `isNone` recognizes is not shown as a failure, unless it is a refusal with a
    // reason. That reason then replaces the general "This did not load".
    const hasFailed = !!refusal || (!!error && !isNone(error))
    // While the answer is awaited the button is there but disabled, so the row keeps its height.
    // Afterwards it goes away only if `canUpdateProfilePic` is exactly false: a missing answer or
    // a missing flag leaves it.
    const hasButton = isAwaited || hasFailed || (!isLoading && value?.canUpdateProfilePic !== false)
    // One button serves both actions. `load` is taken off `paying` here and called as a click
    // handler, so it must work without `paying` as its `this`.
    const [label, act] = hasFailed ? [t('Retry'), load] : [t('Change photo'), this.editPicture]
    const { hasLogout } = this.options
    const name = getEmployeeName()
    return html`
      <section class="card card-body gap-2 mb-2" aria-label=${name}>
        <div class="pensioner-greeting">
          <small>${greeting()}</small>${view('donorBadge', { asksAfresh: true })}
        </div>
        <div class="item p-0">${avatar(name, user?.EmployeePhoto, 'lg')}<b class="h1 mb-0">${name}</b></div>
        ${
          branch || isAwaited || hasFailed
            ? html`<p class="mb-0"><small class="d-block">${t('Pension paying branch')}</small><b>${hasFailed ? t(refusal || 'This did not load') : branch || t('Loading')}</b></p>`
            : nothing
        }
        ${
          hasButton || hasLogout
            ? html`<div class="d-flex flex-wrap gap-2">
                ${hasButton ? html`<button class="btn btn-link flex-fill px-2" ?disabled=${isAwaited} @click=${act}>${label}</button>` : nothing}
                ${hasLogout ? html`<button class="btn btn-link flex-fill px-2" @click=${askLogout}>${t('Log out')}</button>` : nothing}
              </div>`
            : nothing
        }
      </section>`
  }
}
