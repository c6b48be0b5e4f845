import { type Address, navigate } from '#frame/pages'
import { waitsAt } from '#frame/unsent'
import { View } from '#frame/view'
import { aborted } from '#server/errors'

/** A page that works on what the page before handed over. Without it, as after a reload, it gives way to its list. */
export abstract class HandedPage<Handed, Options = unknown> extends View<Options> {
  protected abstract readonly given: Handed | undefined
  protected abstract readonly list: Address

  /** A request that needs it ends unsent where it is missing. */
  protected get handed(): Handed {
    const { given } = this
    if (!given) throw aborted()
    return given
  }

  override connectedCallback() {
    if (this.given) return super.connectedCallback()
    this.enableUpdating(true)
    waitsAt(this.list)
    navigate(this.list, { replace: true })
  }

  protected override shouldUpdate() {
    return !!this.given && super.shouldUpdate()
  }
}
