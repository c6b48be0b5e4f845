/*
 * Lets the user choose between two layouts and keeps the choice in the browser's local storage
 * under `SwipeConfigValue`. Rendering reads the same key to mark the current choice, and a tap
 * writes it and closes the sheet.
 */
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { sheet } from '#ui/sheet'

const variants = [
  { value: 'config1', icon: icon('calendar3'), label: 'Calendar', detail: 'The month at a glance' },
  { value: 'config2', icon: icon('list-ul'), label: 'List', detail: 'Day by day, in words' },
]

/** Chooses how the attendance page looks on this phone. */
export default class ViewSwipeConfig extends View {
  private choose(value: string) {
    // Stored before closing, so that whoever reads the key once the sheet is gone finds the new
    // value. Nothing is handed back through `close`.
    localStorage.setItem('SwipeConfigValue', value)
    this.close()
  }

  override render() {
    // Until something has been chosen the calendar counts as chosen. A stored value that matches
    // neither variant would leave both unmarked.
    const chosen = localStorage.getItem('SwipeConfigValue') ?? 'config1'
    return sheet(this, {
      title: t('Attendance page'),
      body: html`
        <div class="list-group">
          ${variants.map(
            ({ value, icon, label, detail }) => html`
              <button
                class="list-group-item list-group-item-action px-0"
                aria-pressed=${value === chosen}
                @click=${() => this.choose(value)}
              >
                <span class="icon">${icon}</span>
                <span><b>${t(label)}</b><small>${t(detail)}</small></span>
                ${value === chosen ? html`<i class="bi bi-check-lg text-primary"></i>` : ''}
              </button>`,
          )}
        </div>`,
    })
  }
}
