/*
 * Lists the employee's income-tax returns and starts, resumes or refreshes one with the outside
 * service. What filing has fetched feeds the render, and a tap leads through popups to an address
 * that launchWebViewForTax2Win opens. The list is loaded again after the create popups and after
 * the web page is left, because either may have changed it, while a status update patches its row
 * in place. The abort signal is checked after long waits, since the view may be gone by then.
 */
import { openInApp } from '#device/browser'
import { alert, confirm, popupsClose, showPopup, tell } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { type Id, isSameId } from '#server/read'
import { section } from '#ui/section'
import { emptyState, Fetched } from '#ui/states'
import type { Year } from '../financialYears.server'
import { isVerified } from './contacts'
import { type Filer, getEmployeeItrs, type Itr, redirectToTax2Win, updateItrStatus } from './form16.server'

const tellFailure = () => tell(somethingWrong)

/**
 * Gives a falsy value if the user declines, or else the popup's result, which createItr passes on
 * as the filer of the next popup.
 */
async function verify(filer: Filer) {
  const mobile = filer.isMobileVerified ? ' ' : 'mobile number and '
  const email = filer.isEmailVerified ? ' ' : 'email id '
  const isWilling = await confirm({
    title: t('Verify'),
    message: t(`You need to verify your ${mobile}${email}first`),
  })
  return isWilling && showPopup('tax2WinVerificationPopup', { filer })
}

/** The income-tax returns that the employee files through the outside service. */
export default class TaxReturns extends View<{ year: string; years: Year[] }> {
  private filing = new Fetched(this, getEmployeeItrs)

  private async createItr(employee: Filer) {
    const filer = isVerified(employee) ? employee : await verify(employee)
    const address = filer && (await showPopup('empInfoPopup', { filer, ...this.options }))
    if (this.signal.aborted) return
    // Also where the user left half way: something may have been verified.
    this.filing.load()
    // Undefined means that no address came out of the popups, so nothing opens. An empty string
    // does go on, and ends in the failure notice of launchWebViewForTax2Win.
    if (address !== undefined) await this.launchWebViewForTax2Win(address)
  }

  private launchWebViewForTax2Win(address: string) {
    const onExit = () => {
      // The view may have gone while the page was open, and popups on screen then could belong to
      // another view.
      if (this.signal.aborted) return
      popupsClose()
      this.filing.load()
    }
    return address ? openInApp(address, { onExit }) : tellFailure()
  }

  private async updateStatus(id: Id) {
    const { itrId, itrStatus } = await updateItrStatus(id)
    if (!itrStatus) return tellFailure()
    // The row is looked up in the value that is loaded now and changed in place. Such a change
    // doesn't cause a render by itself, hence requestUpdate.
    const told = this.filing.value?.itrs.find(itr => isSameId(itr.itrId, itrId))
    if (told) told.itrStatus = itrStatus
    this.requestUpdate()
    await alert({
      title: t('Status Successfully Update'),
      message: `${t('Your current ITR status is')} ${itrStatus}`,
    })
  }

  private async showListOptions({ itrId }: Itr) {
    const actions = [
      {
        label: t('Resume'),
        icon: html`<i class="bi bi-box-arrow-up-right"></i>`,
        // The address is asked for when the action runs, not when the menu opens.
        run: async () => this.launchWebViewForTax2Win(await redirectToTax2Win(itrId)),
      },
      {
        label: t('Update status'),
        icon: html`<i class="bi bi-arrow-clockwise"></i>`,
        run: () => this.updateStatus(itrId),
      },
    ]
    // The popup resolves to the chosen action, which runs here afterwards; with nothing chosen,
    // nothing runs.
    const chosen = await showPopup('quickActions', { actions })
    await chosen?.run()
  }

  override render() {
    return section(
      { title: t('Income-tax returns') },
      this.filing.show(
        ({ employee, itrs }) => html`<div class="stack">
          ${
            itrs.length
              ? html`<div class="list-group">${itrs.map(itr => this.row(itr))}</div>`
              : emptyState({
                  title: t('No returns yet'),
                  text: t('The returns that you create appear here.'),
                })
          }
          ${
            this.options.year
              ? html`<button class="btn btn-primary" @click=${() => this.createItr(employee)}>${t('Create ITR')}</button>`
              : nothing
          }
        </div>`,
      ),
    )
  }

  private row(itr: Itr) {
    const { financialYear, itrStatus } = itr
    return html`<button class="list-group-item list-group-item-action" @click=${() => this.showListOptions(itr)}>
      <span class="icon"><i class="bi bi-file-earmark-check"></i></span>
      <span><b>${`${t('ITR')} ${financialYear}`}</b><small>${itrStatus}</small></span>
      <i class="bi bi-three-dots-vertical"></i>
    </button>`
  }
}
