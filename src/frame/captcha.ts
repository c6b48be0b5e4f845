/*
 * Gets a reCAPTCHA token and stores it in the session variables. A fake value from the settings
 * comes first; otherwise the script is loaded, waited for and asked. Any failure on the way ends
 * as undefined, so callers need no catch.
 */
import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'

declare global {
  interface SessionVars {
    reCaptchaValue: string
  }
}

declare const grecaptcha: {
  ready(run: () => void): void
  execute(siteKey: string, options: { action: string }): Promise<string>
}

let script: Promise<unknown> | undefined

function load(siteKey: string) {
  // Calls share one promise, so the script is added once, with the site key of the first call.
  script ??= new Promise((resolve, reject) => {
    const element = document.createElement('script')
    element.src = `https://www.google.com/recaptcha/api.js?render=${encodeURIComponent(siteKey)}`
    element.onload = resolve
    element.onerror = error => {
      // Forgotten, so that the next call tries a new element instead of getting the same
      // rejection.
      script = undefined
      element.remove()
      reject(error)
    }
    document.head.append(element)
  })
  return script
}

async function ask() {
  if (settings.reCaptchaFake) return settings.reCaptchaFake
  if (!settings.reCaptchaEnable) return
  const siteKey = atob(settings.gReCaptcha ?? '')
  await load(siteKey)
  await new Promise<void>(resolve => grecaptcha.ready(resolve))
  const token = await grecaptcha.execute(siteKey, { action: 'submit' })
  document.querySelector('.grecaptcha-badge')?.classList.remove('d-none')
  return token
}

/** Leaves a fresh token for the next login request; none where the captcha is off or fails. */
export async function checkReCaptcha(): Promise<string | undefined> {
  const token = await ask().catch(() => undefined)
  if (token) sessionVars.reCaptchaValue = token
  return token
}
