import { html, nothing, type TemplateResult } from 'lit'
import { live } from 'lit/directives/live.js'
import { t } from '#base/translate'
import { endSearch } from '#frame/searched'

interface SearchBox {
  label: string
  text: string
  onInput: (text: string) => void
  /** The user has finished typing, or emptied the box. A text that gives `false` is typed on. */
  onSearch?: (text: string) => unknown
}

/** A field that searches the list below it, with a button that empties it. */
export function searchBox({ label, text, onInput, onSearch }: SearchBox): TemplateResult {
  const type = (event: Event) => {
    const { value } = event.target as HTMLInputElement
    if (!value) return clear()
    onInput(value)
  }
  const submit = (event: SubmitEvent) => {
    event.preventDefault()
    if (onSearch?.(text) !== false) endSearch((event.target as HTMLFormElement).querySelector('input')!)
  }
  const clear = () => {
    onInput('')
    onSearch?.('')
  }
  return html`
    <div class="d-flex mb-2">
      <form class="search flex-fill" role="search" @submit=${submit}>
        <i class="bi bi-search"></i>
        <input
          class="form-control"
          enterkeyhint="search"
          autocomplete="off"
          placeholder=${label}
          aria-label=${label}
          .value=${live(text)}
          @input=${type}
        />
      </form>
      ${
        text
          ? html`<button class="btn btn-icon" aria-label=${t('Clear')} @click=${clear}><i class="bi bi-x-lg"></i></button>`
          : nothing
      }
    </div>`
}
