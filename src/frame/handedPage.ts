import { aborted } from '#server/errors'
import { type Address, navigate } from './pages'
import { View } from './view'

/** A page that works on what the page before handed over. Without it, as after a reload, it gives way to its list. */
export abstract class HandedPage<Handed> extends View {
  protected abstract readonly given: Handed | undefined
  protected abstract readonly list: Address

  /** A request that needs it ends unsent where it is missing. */
  protected get handed(): Handed {
    if (!this.given) throw aborted()
    return this.given
  }

  override connectedCallback() {
    super.connectedCallback()
    if (!this.given) navigate(this.list, { replace: true })
  }

  protected override shouldUpdate() {
    return !!this.given && super.shouldUpdate()
  }
}
