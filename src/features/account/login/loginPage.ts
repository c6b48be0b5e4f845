import { html, type TemplateResult } from 'lit'
import { now } from '#base/clock'
import { getDateTime } from '#base/dates'
import { t } from '#base/translate'
import { navigate } from '#frame/pages'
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

const oldest = 36_500 * 86_400_000

const isoDate = (time: number) => getDateTime(time, { sqlDate: true }).sqlDate

/** A day of the past, as "yyyy-mm-dd". */
export const pastDate = (given: Field) =>
  field({ ...given, type: 'date', min: isoDate(now() - oldest), max: isoDate(now()) })

/** The same as the account requests expect it. */
export const withSlashes = (date: string) => date.replaceAll('-', '/')
