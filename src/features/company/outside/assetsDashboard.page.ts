import { html, t, View } from '#frame/view'

export default class AssetsDashboard extends View {
  override render() {
    return html`<main class="app-main"><h2>${t('This is assets management dashboard')}</h2></main>`
  }
}
