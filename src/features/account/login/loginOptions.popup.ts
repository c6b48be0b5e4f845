/*
 * Draws the sheet of seldom used actions on the login screen. Rows that the login screen handles
 * itself close the sheet with the choice as its result, either the way's own object or a short
 * word. The others act from here: the face punch row closes the sheet without a result and
 * navigates, while the chat bot and the news open without closing it.
 */
import type { TemplateResult } from 'lit'
import { settings } from '#base/settings'
import { openInApp } from '#device/browser'
import { type Address, navigate } from '#frame/pages'
import { view } from '#frame/slot'
import { toastAlert } from '#frame/toast'
import { html, nothing, type OptionsOf, t, View } from '#frame/view'
import { needNetwork } from '#server/errors'
import { companyConfiguration } from '#session/company'
import { icon } from '#ui/icon'
import { sheet } from '#ui/sheet'

declare global {
  interface Settings {
    /** The page of the chat bot. */
    chatBotURL: string
  }
}

/** A way in, or back in. */
export interface LoginWay {
  icon: TemplateResult
  label: string
  use: () => unknown
}

/** What the login screen does itself; `missing` where it lacks what a punch needs. */
type Choice = LoginWay | 'unlock' | 'proxy' | 'scan' | 'missing'

interface Options {
  /**
   * Leaving this out also drops the unlock row; an empty list keeps that row, because an empty
   * array is truthy.
   */
  ways?: LoginWay[]
  /** Whom a punch is for. */
  punch?: OptionsOf<Views['punchFromLogin']>
}

async function askChatBot() {
  // A rejection here ends the function before the browser is opened.
  await needNetwork()
  await openInApp(settings.chatBotURL!, {
    onError: () => toastAlert(t('ChatBot unable to load due to network issue'), 4000),
  })
}

async function showWhatsNew() {
  const { getAppLaunchDetails } = await import('#features/account/updates/updates')
  await getAppLaunchDetails()
}

/** What is needed seldom on the login screen. */
export default class LoginOptions extends View<Options, Choice> {
  private go = (address: Address) => {
    this.close()
    navigate(address)
  }

  /**
   * Takes the caller's `onDone` out of the options and passes on a wrapped one, so the sheet
   * closes after the caller has been told. If something the punch needs is missing, `onDone` isn't
   * called and the sheet closes with 'missing' instead.
   */
  private punch({ onDone, ...whom }: NonNullable<Options['punch']>) {
    const done = () => {
      onDone?.()
      this.close()
    }
    return view('punchFromLogin', { ...whom, onDone: done, onMissing: () => this.close('missing') })
  }

  override render() {
    const row = (drawing: TemplateResult, label: string, act: () => unknown) => html`
      <button class="list-group-item list-group-item-action" @click=${act}>
        <span class="icon">${drawing}</span><span><b>${label}</b></span>
      </button>`
    const { ways, punch } = this.options
    // Read at each render, so the row follows the configuration as it stands then.
    const hasFacePunch = companyConfiguration().facePunchinOutAllowed
    return sheet(this, {
      title: t('More'),
      body: html`
        ${punch ? html`<div class="mb-2">${this.punch(punch)}</div>` : nothing}
        <div class="list-group">
          ${ways?.map(way => row(way.icon, way.label, () => this.close(way)))}
          ${ways ? row(icon('unlock'), t('Unlock my account'), () => this.close('unlock')) : nothing}
          ${row(icon('people'), t("Sign in on somebody's behalf"), () => this.close('proxy'))}
          ${
            hasFacePunch
              ? row(icon('person-bounding-box'), t('Punch with your face'), () =>
                  this.go('faceAttendanceScanning'),
                )
              : nothing
          }
          ${row(icon('qr-code-scan'), t('Check identity cards'), () => this.close('scan'))}
          ${settings.chatBotURL ? row(icon('chat-dots'), t('Ask the chat bot'), askChatBot) : nothing}
          ${row(icon('stars'), t("What's new"), showWhatsNew)}
        </div>
        <p class="small text-center mt-3">KelvoHR ${settings.application_version}</p>`,
    })
  }
}
