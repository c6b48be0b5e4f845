import { html, nothing, t, View } from '#frame/view'
import { tabs } from '#ui/tabs'

interface Options {
  isPensioner: boolean
  onChange: (isPensioner: boolean) => void
}

/** The bank's employees sign in with their domain's password, its pensioners with their own. */
export default class LoginEdition extends View<Options> {
  override render() {
    const { isPensioner, onChange } = this.options
    return html`
      ${tabs({
        label: t('Sign in as'),
        value: isPensioner,
        choices: [
          { value: false, label: t('Employee') },
          { value: true, label: t('Pensioner') },
        ],
        onChange,
      })}
      ${isPensioner ? nothing : html`<small>${t('Sign in with your AD password.')}</small>`}`
  }
}
