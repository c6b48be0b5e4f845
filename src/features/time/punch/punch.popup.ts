import { view } from '#frame/slot'
import { t, View } from '#frame/view'
import { sheet } from '#ui/sheet'

/** The punch card over any page. */
export default class PunchPopup extends View {
  override render() {
    return sheet(this, { title: t('Punch'), body: view('punch') })
  }
}
