import { html, type TemplateResult } from 'lit'
import { addDays, today } from '#frame/days'
import { navigate } from '#frame/pages'
import { t } from '#frame/translate'
import { type Field, field } from '#ui/field'

/** A page that leads back to the login screen and looks like it. */
export const loginPage = (title: string, content: TemplateResult): TemplateResult => html`
  <div class="app login">
    <header>
      <button
        class="logo border-0"
        id="backToLogin"
        aria-label=${t('Back to sign in')}
        @click=${() => navigate('user_login', { replace: true })}
      >
        <i class="bi bi-arrow-left"></i>
      </button>
      <h1>${title}</h1>
    </header>
    <main><div class="pb-3">${content}</div></main>
  </div>`

/** A day of the past, as "yyyy-mm-dd". */
export const pastDate = (given: Field) =>
  field({ ...given, type: 'date', min: addDays(today(), -36_500), max: today() })

/** The same as the account requests expect it. */
export const withSlashes = (date: string) => date.replaceAll('-', '/')
