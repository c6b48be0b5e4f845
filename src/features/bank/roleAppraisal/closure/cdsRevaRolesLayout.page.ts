import { navigate } from '#frame/pages'
import { view } from '#frame/slot'
import { nothing, View } from '#frame/view'
import { Years } from '../years'

declare global {
  interface Pages {
    cdsRevaRolesLayout: CdsRevaRoles
  }
}

export default class CdsRevaRoles extends View<{ repaCode?: string }> {
  private years = new Years(this)

  override init() {
    if (!this.options.repaCode) navigate('cdsCommonLayout/myteam/revaCloser', { replace: true })
  }

  override render() {
    const { repaCode } = this.options
    return repaCode ? this.years.show(() => view('revaRolesView', { repaCode })) : nothing
  }
}
