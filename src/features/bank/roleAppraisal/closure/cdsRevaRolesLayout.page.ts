import { view } from '#frame/slot'
import { HandedPage } from '#ui/handedPage'
import { Years } from '../years'

/** The roles that one RepA has closed, for the RevA. */
export default class CdsRevaRoles extends HandedPage<string, { repaCode?: string }> {
  protected readonly list = 'cdsCommonLayout/myteam/revaCloser'
  private years = new Years(this)

  protected get given() {
    return this.options.repaCode
  }

  override render() {
    return this.years.show(() => view('revaRolesView', { repaCode: this.handed }))
  }
}
