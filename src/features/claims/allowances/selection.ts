import { trackView } from '#device/analytics'
import { header } from '#frame/header'
import { navigate } from '#frame/pages'
import type { View } from '#frame/view'
import { json, record, text, yes } from '#server/read'
import { day } from '#server/readDates'
import { readSelection } from '../bank/selection'

const more = json(
  record({ readMode: yes, obj: record({ claimTypeName: text, whenEntered: day('YYYY-MM-DD') }) }),
)

/** What the address of an allowance's page names. One that names no claim type leads to the summary. */
export class AddressedClaim {
  #chosen = { ...readSelection(''), ...more('') }

  constructor(host: View<{ options: string }>, analyticsName: string) {
    host.addController({
      hostConnected: () => {
        const { options } = host.options
        this.#chosen = { ...readSelection(options), ...more(options) }
        trackView(analyticsName)
        if (!this.#chosen.claimTypeId) navigate('claims', { replace: true })
        else if (this.#chosen.readMode) header.set({ title: 'View Expense' })
      },
    })
  }

  get chosen() {
    return this.#chosen
  }

  /** The type's id while a claim is filled in, and empty while one is read: the form then asks for nothing. */
  get typeToFile() {
    return this.#chosen.readMode ? '' : this.#chosen.claimTypeId
  }

  get claimToRead() {
    return this.#chosen.readMode ? this.#chosen : undefined
  }
}
