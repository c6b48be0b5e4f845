import { type Address, navigate } from '#frame/pages'
import { HandedPage } from '#ui/handedPage'

/** A page that works on what another learning page chose. Without that it gives way to the dashboard. */
export abstract class LearningPage<Handed> extends HandedPage<Handed> {
  protected readonly list = 'LMSDashBoard'

  /** Goes on, or back, and leaves no step in the history; not where the user has left meanwhile. */
  protected leaveFor(address: Address | 'back') {
    if (!this.isConnected) return
    if (address === 'back') history.back()
    else navigate(address, { replace: true })
  }
}
