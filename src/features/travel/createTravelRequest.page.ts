/*
 * Holds one travel request and leads it through its steps up to sending. Until the configuration
 * has been fetched it draws loading rows. Then each step's view gets the same request and
 * configuration, and calls onValid to go on. On the last step that sends the request and leaves
 * the page.
 */
import './form/step.css'
import { keyed } from 'lit/directives/keyed.js'
import { textMessages } from '#base/texts'
import { navigate } from '#frame/pages'
import { view } from '#frame/slot'
import { stays } from '#frame/unsent'
import { html, nothing, t, View } from '#frame/view'
import { isAborted, isRefusal } from '#server/errors'
import { Fetched, loadingRows } from '#ui/states'
import { Steps } from '#ui/steps'
import { configurationOf } from './form/configuration'
import { getFormData } from './form/form.server'
import { newRequest, type TravelRequest } from './form/request'
import { sendRequest } from './form/send'
import { toastMessage } from './notice'
import { chooseServer } from './variant'

/**
 * The order of the keys is the order of the steps.
 */
const views = {
  Trip: 'createTravelRequest',
  Traveller: 'createTravellerView',
  Cabs: 'createItineraryView',
  Summary: 'travelSummaryView',
} as const

/** Asks for a trip, step by step. */
export default class CreateTravelRequest extends View {
  /** It waits until it is sent, also where the user looks at something else meanwhile. */
  private request = newRequest()
  private isSent = false
  /** Who is offered no cabs has no step for them. */
  private steps = new Steps(this, () =>
    (Object.keys(views) as (keyof typeof views)[]).filter(
      step => step !== 'Cabs' || this.configuration.value?.cab.length,
    ),
  )
  private configuration = new Fetched(this, () => this.readConfiguration(), { isOnce: true })

  constructor() {
    super()
    chooseServer()
    stays<TravelRequest>(this, 'request', {
      as: () => 'travel request',
      isEntered: true,
      isKept: () => true,
      // A request that was sent, or that still equals a new one, gives undefined, so there is
      // nothing to keep.
      get: () =>
        this.isSent || JSON.stringify(this.request) === JSON.stringify(newRequest())
          ? undefined
          : this.request,
      set: request => {
        this.request = request
      },
    })
  }

  /**
   * After the signal is aborted this does nothing, so a late answer can't pull the user away from
   * another page.
   */
  private leave = () => this.signal.aborted || navigate('travel', { replace: true })

  /**
   * An abort is thrown on; a refusal is told in its own words, other failures in general ones.
   * Both of these leave the page and give undefined.
   */
  private async readConfiguration() {
    let reason = ''
    const data = await getFormData().catch(error => {
      if (isAborted(error)) throw error
      if (isRefusal(error)) reason = error.told
    })
    if (data) return configurationOf(data)
    toastMessage('error', reason || textMessages.messageSubject.internalServerError)
    this.leave()
  }

  /**
   * The flag is set before leaving, because get reads it. If saving failed, the request still
   * counts as unsent.
   */
  private send = async () => {
    const isSaved = await sendRequest(this.request, this.configuration.value!)
    this.isSent = isSaved
    this.leave()
  }

  /**
   * The main button doesn't call this: it submits the form travelStep, and the step calls it as
   * onValid.
   */
  private next = () => (this.steps.isLast ? this.send() : this.steps.next())

  override render() {
    const { steps, request, next: onValid } = this
    const configuration = this.configuration.value
    if (!configuration) return html`<main class="app-main">${loadingRows()}</main>`
    return html`
      <main class="app-main">
        ${steps.show()}
        ${keyed(steps.current, html`<div class="travel-step">${view(views[steps.current], { request, configuration, onValid })}</div>`)}
      </main>
      <section class="app-actions d-flex gap-2">
        ${steps.index ? html`<button class="btn btn-light" @click=${steps.back}>${t('Previous')}</button>` : nothing}
        <button class="btn btn-primary flex-fill" form="travelStep">${steps.isLast ? t('Send request') : t('Next')}</button>
      </section>`
  }
}
