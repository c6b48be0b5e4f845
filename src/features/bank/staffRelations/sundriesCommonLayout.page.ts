/*
 * Shows the sub-tabs of the kind of case named by `tabCode`. The item's `start` finds the user's
 * grants, these pick the sub-tabs, and each opens a `sundriesList` that gets the same grants. If
 * `start` fails the grants are empty, so the sub-tabs that need none remain beside the failure
 * line.
 */
import { sessionVars } from '#base/vars'
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { found } from '#ui/found'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { SubTabs } from '../subTabs'
import { items } from './items'
import { granted } from './subItem'

/** One kind of case, with the sub-tabs that the user may see. */
export default class SundriesCommonLayout extends View<{ tabCode: string }> {
  @found private startTab?: string
  private access = new Fetched(this, async () => this.item?.start())
  private subTabs = new SubTabs(
    this,
    () => (this.access.isLoading ? [] : granted(this.item?.subItems ?? [], this.grants)),
    { start: () => this.startTab },
  )

  override init() {
    this.startTab = sessionVars.sundriesStartTab ?? this.startTab
    delete sessionVars.sundriesStartTab
  }

  private get item() {
    return items.get(this.options.tabCode)
  }

  private get grants() {
    return this.access.value ?? []
  }

  override render() {
    const { access, grants } = this
    return html`<main class="app-main stack">
      ${failedLine(access, t('Some sections may be missing'))}
      <div>
        ${access.isLoading ? loadingRows() : this.subTabs.show(subItem => view('sundriesList', { subItem, grants }))}
      </div>
    </main>`
  }
}
