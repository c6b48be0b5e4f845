/*
 * Opens the induction with its welcome video, which can be played, downloaded or skipped. One flag
 * switches between the controls and the player: playing sets it once the address has answered, and
 * an error of the player clears it. Both the end of the video and a confirmed skip lead to the
 * next step, and neither marks the video's module here.
 */
import { oneAtATime } from '#base/oneAtATime'
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { askForStoragePermissions, saveAndOpen } from '#device/files'
import { confirm } from '#frame/popups'
import { html, nothing, state, t } from '#frame/view'
import { fileNameIn } from '#ui/documents'
import { lmsAlert, lmsToast } from '../alerts'
import { lessonVideo } from '../media/player'
import { holdScreenUpright } from '../media/rotation'
import { urlExists } from './induction.server'
import { InductionPage } from './inductionPage'
import { steps } from './sequence'

declare global {
  interface Settings {
    /** The induction opens with a greeting in place of its course's name. */
    hasOwnWelcomeTexts: boolean
  }
}

const { messageTitle, lmsMessages } = textMessages

const greeting = () => html`
  <h2>${t('Welcome on board')}</h2>
  <p>${t('We are glad that you have joined us. This short programme shows you who we are and how we work.')}</p>
  <span class="icon mx-auto"><i class="bi bi-people"></i></span>`

/** The induction's first step: the welcome video. */
export default class LMSWelcomeLayout extends InductionPage {
  protected readonly step = steps.video
  @state() private isPlaying = false

  /**
   * Only spaces are encoded: "Safety film.webm" becomes "Safety%20film.webm". Without a video it
   * is empty, which init relies on.
   */
  private get address() {
    return this.handed.url[0]?.address.replaceAll(' ', '%20') ?? ''
  }

  /**
   * The address is looked at before the module check, because without a video there is nothing to
   * show, whatever the check would say.
   */
  override async init() {
    if (this.address) return this.checkModule()
    await lmsAlert({ title: 'Alert', message: lmsMessages.no_new_joinee_course })
    this.leaveFor('home')
  }

  override onClose() {
    holdScreenUpright()
  }

  private playVideoFile = oneAtATime(async () => {
    // A failed request counts as a missing video too, since urlExists turns it into false instead
    // of rejecting.
    if (await urlExists(this.address)) this.isPlaying = true
    else this.fail()
  })

  /**
   * Serves both a video that isn't found and one that breaks off while playing. Clearing the flag
   * removes the player and brings the controls back, so the learner can try again, download or
   * skip. It is an arrow function because the player gets it as a bare callback.
   */
  private fail = () => {
    this.isPlaying = false
    lmsToast('error while loading video', 'Watch Video', 'error')
  }

  private async download() {
    await askForStoragePermissions(messageTitle.provideAccess)
    await saveAndOpen({ address: this.address, name: fileNameIn(this.address) })
  }

  /**
   * The skipped module stays unmarked until the quiz is passed, which marks the video and the
   * document together.
   */
  private async skipVideoActivity() {
    const message = t('Are you sure that you want to skip this activity ?')
    if (await confirm({ title: t(messageTitle.errorTitle), message, btnText: t('Skip') }))
      this.leaveFor(this.step.next)
  }

  private controls() {
    return html`
      <div class="d-flex gap-2 w-100 mt-3">
        <button class="btn btn-light flex-fill" @click=${this.download}><i class="bi bi-download"></i>${t('Download')}</button>
        <button class="btn btn-primary flex-fill" @click=${this.playVideoFile}><i class="bi bi-play-fill"></i>${t('Play')}</button>
      </div>
      <button class="btn btn-link" @click=${this.skipVideoActivity}>${t('Skip video')}</button>`
  }

  protected content() {
    const { fullname, url } = this.handed
    const onEnded = () => this.leaveFor(this.step.next)
    return html`<main class="app-main stack">
      ${this.isPlaying ? lessonVideo(url[0]!, { label: t('Welcome video'), startsAtOnce: true, onEnded, onError: this.fail }) : nothing}
      <section class="card state gap-2">
        ${settings.hasOwnWelcomeTexts ? greeting() : html`<h2>${fullname || t('Welcome video')}</h2>`}
        <p>${t('Watch the video, read our code of conduct, and finish with a quiz and your feedback. Then your courses open.')}</p>
        ${this.isPlaying ? nothing : this.controls()}
      </section>
    </main>`
  }
}
