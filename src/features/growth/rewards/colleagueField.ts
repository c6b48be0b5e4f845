import { html, type TemplateResult } from 'lit'
import { dotted } from '#base/lines'
import { t } from '#base/translate'
import { chosenPerson } from '#ui/chosenPerson'
import { avatar } from '#ui/person'
import type { FoundPerson } from '#ui/personSearch'
import { searchAndPick } from '#ui/searchList'

type Found = FoundPerson & { department?: string }

interface ColleagueField<T extends Found> {
  id?: string
  label?: string
  value: T | undefined
  onChange: (colleague: T | undefined) => void
  /** Asks a server, without the loader. */
  find: (text: string) => Promise<T[]>
  error?: string
  leastLength?: number
  delay?: number
  /** Given while it is too early for a colleague: tells the user what has to come first. */
  refuse?: () => unknown
}

const entryOf = <T extends Found>(colleague: T) => ({
  colleague,
  value: colleague.code,
  label: colleague.name,
  detail: dotted(colleague.code, colleague.department, colleague.designation),
})

/** A search for one colleague, who then stands in its place. Fits `...form.bind('colleague')`. */
export function colleagueField<T extends Found>(options: ColleagueField<T>): TemplateResult {
  const { id, label = t('Name or code'), value, onChange, find, error, refuse } = options
  const { leastLength = 3, delay = 700 } = options
  if (value) return chosenPerson(value, () => onChange(undefined))
  const guard = (event: FocusEvent) => {
    if (!refuse) return
    ;(event.target as HTMLElement).blur()
    refuse()
  }
  return html`<div @focusin=${guard}>
    ${searchAndPick({
      id,
      label,
      error,
      leastLength,
      delay,
      noMatch: t('Nobody found'),
      choices: async text => (await find(text)).map(entryOf),
      picture: ({ colleague }) => avatar(colleague.name, colleague.photo),
      onChoose: ({ colleague }) => (refuse ? refuse() : onChange(colleague)),
    })}
  </div>`
}
