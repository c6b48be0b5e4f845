import { view } from '#frame/slot'
import { t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import type { StaySearch } from './search'

/** Gives another search in place of an earlier one, or nothing where it is left. */
export default class ChangeStaySearch extends View<{ earlier: StaySearch }, StaySearch> {
  override render() {
    const { earlier } = this.options
    const { houseTypeId, houseTypeName } = earlier
    return sheet(this, {
      title: `${t('Search')} ${houseTypeName}`,
      body: view('searchStayView', {
        houseTypeId,
        houseTypeName,
        earlier,
        onSearch: search => this.close(search),
      }),
    })
  }
}
