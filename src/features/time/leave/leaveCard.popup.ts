/*
 * Puts the `leaveCard` view in a sheet, with the person's name in the title; without a person the
 * view gets no code and shows the user's own.
 */
import { inOneLine } from '#base/lines'
import { view } from '#frame/slot'
import { t, View } from '#frame/view'
import { sheet } from '#ui/sheet'

interface Options {
  /** Whose card it is, if not the user's. */
  person?: { code: string; name: string }
}

export default class LeaveCardPopup extends View<Options> {
  override render() {
    const { person } = this.options
    return sheet(this, {
      title: inOneLine(t('Leave card'), person?.name),
      body: view('leaveCard', { employeeCode: person?.code }),
    })
  }
}
