import { view } from '#frame/slot'
import { View } from '#frame/view'
import { Years } from '../years'

/** The user's own roles, to tag customers to. */
export default class CdsCifTagLayout extends View {
  private years = new Years(this)

  override render() {
    return this.years.show(() => view('cdsEmpCifListView'))
  }
}
