/*
 * Shows a sheet with three facts about signing in by finger or face, each with an icon, a title
 * and a text. It changes nothing and asks nothing of the server.
 */
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { sheet } from '#ui/sheet'

/**
 * Built once when the module loads, so the texts stay in English here and are translated in
 * render, in the language then in use.
 */
const facts = [
  [
    icon('phone'),
    'It stays on this phone',
    'Your finger or face never leaves the phone. KelvoHR only learns that it was you.',
  ],
  [
    icon('person-check'),
    'It opens your login only',
    'Anybody whose fingerprint or face is saved on this phone can sign in as you.',
  ],
  [
    icon('arrow-repeat'),
    'It turns off when something changes',
    'If a fingerprint or face is added to this phone, you have to sign in with your password once.',
  ],
] as const

/** Tells what signing in by finger or face means. */
export default class FingerPrintFaceIDAccess extends View {
  override render() {
    return sheet(this, {
      title: t('Sign in by finger or face'),
      body: html`
        <ul class="list-group">
          ${facts.map(
            ([icon, title, text]) => html`<li class="list-group-item px-0">
              <span class="icon">${icon}</span><span><b>${t(title)}</b><small>${t(text)}</small></span>
            </li>`,
          )}
        </ul>`,
    })
  }
}
