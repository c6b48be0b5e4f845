import { lines } from '#base/lines'
import { html, View } from '#frame/view'
import { sheet } from '#ui/sheet'

export default class NotificationDetails extends View<{ title: string; message: string; date: string }> {
  override render() {
    const { title, message, date } = this.options
    return sheet(this, {
      title,
      body: html`
        <small>${date}</small>
        <p class="mt-2">${lines(message)}</p>`,
    })
  }
}
