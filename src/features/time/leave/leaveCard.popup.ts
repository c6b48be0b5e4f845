import { view } from '#frame/slot'
import { t, View } from '#frame/view'
import { sheet } from '#ui/sheet'

/** The user's own leave card. */
export default class LeaveCardPopup extends View {
  override render() {
    return sheet(this, { title: t('Leave card'), body: view('leaveCard') })
  }
}
