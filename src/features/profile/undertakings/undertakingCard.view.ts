/*
 * Draws one undertaking and carries out the agreement to it. A plain one is agreed to by a tick
 * and a request; one with endPoints goes through the popup for dependants, which saves by itself.
 * Either way the card changes nothing in its undertaking, but calls onAgreed so that its owner can
 * load the list anew.
 */
import { oneAtATime } from '#base/oneAtATime'
import { sessionVars } from '#base/vars'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { dayText } from '#ui/dayName'
import { tick } from '#ui/field'
import { agreeUndertaking, type EndPoints, type Undertaking } from './undertakings.server'

/** Something that the employee promises: its text, and the way to agree or the day on which that was done. */
export default class UndertakingCard extends View<{
  undertaking: Undertaking
  onAgreed: () => Promise<void>
}> {
  @state() private isTicked = false

  /** The way to agree stands there until the list has come anew. */
  private onAgreeUndertaking = oneAtATime(async () => {
    const { undertakingMasterId, endPoints } = this.options.undertaking
    // The popup gives true only after a saved declaration. Any falsy result clears the tick, so
    // the list isn't loaded again and the employee has to tick once more. In the other branch the
    // tick is already on, as the button needs it, and a failed request leaves before onAgreed.
    if (endPoints) this.isTicked = !!(await this.showDependantMemDeclaration(endPoints, true))
    else await agreeUndertaking(undertakingMasterId)
    if (this.isTicked) await this.options.onAgreed()
  })

  /**
   * Without the second argument the popup only shows the dependants; the agreement passes true to
   * get the Submit button.
   */
  private showDependantMemDeclaration(endPoints: EndPoints, isShowSubmit = false) {
    const { undertakingMasterId } = this.options.undertaking
    return showPopup('dependentFamilyMemDeclaration', { undertakingMasterId, isShowSubmit, endPoints })
  }

  override render() {
    // The details can be opened after the agreement as well, but the way to agree goes once
    // isAgreed is set, and is not offered at all while sessionVars.viewProfile is on.
    const { title, description, isAgreed, agreedOn, endPoints } = this.options.undertaking
    return html`<section class="card card-body form" aria-label=${t(title)}>
      <div class="d-flex align-items-center justify-content-between gap-2">
        <h2>${t(title)}</h2>
        ${isAgreed ? badge('success', 'Agreed') : badge('warning', 'Not agreed')}
      </div>
      <p class="mb-0">${t(description)}</p>
      ${agreedOn ? html`<small>${t('Agreed on')} ${dayText(agreedOn)}</small>` : nothing}
      ${
        endPoints
          ? html`<button class="btn btn-light" @click=${() => this.showDependantMemDeclaration(endPoints)}>
              ${t('View details')}
            </button>`
          : nothing
      }
      ${isAgreed || sessionVars.viewProfile ? nothing : this.agreement()}
    </section>`
  }

  private agreement() {
    return html`
      ${tick({
        label: t('I have read and understood this.'),
        isOn: this.isTicked,
        onChange: isOn => {
          this.isTicked = isOn
        },
      })}
      <button class="btn btn-primary" ?disabled=${!this.isTicked} @click=${this.onAgreeUndertaking}>
        ${t('Agree')}
      </button>`
  }
}
