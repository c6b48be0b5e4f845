/*
 * Lists employees under three tabs and opens the separation of the one that is tapped. The roles
 * have to arrive first, because they decide whether the list is asked for as HR or as a manager.
 * The chosen tab and the roles together make the question that the list gets from its callback.
 */
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { html, state, t, View } from '#frame/view'
import { found } from '#ui/found'
import { Fetched } from '#ui/states'
import { tabs } from '#ui/tabs'
import { EmployeeList } from '../employeeList'
import { openSeparation } from '../flow'
import { getESepRoleConfiguration } from '../roles'
import type { SeparationQuestion } from '../separation.server'

const showResignationForm = (id: string) => openSeparation({ kind: 'initiate', id }, 'eResignDashboard')

/** One's team, or for HR everybody: to file a separation for one of them, or to follow it. */
export default class ManagerInitiate extends View {
  @found @state() private activeTab: SeparationQuestion['tab'] = 'all'

  private roles = new Fetched(this, getESepRoleConfiguration)
  private employees = new EmployeeList(this, () => {
    // There is no question until the roles are known. Somebody with both flags asks as HR only
    // when menuInitiate is 'HR'; HR without the manager flag does so in any case, and a manager
    // without the HR flag never does.
    const { value } = this.roles
    return (
      value && {
        tab: this.activeTab,
        isHr: value.hrFlag && (sessionVars.menuInitiate === 'HR' || !value.managerFlag),
      }
    )
  })

  override init() {
    trackView('e-Sep-ManagerInitiate')
  }

  override render() {
    return html`<main class="app-main">
      ${tabs({
        label: t('Employees'),
        value: this.activeTab,
        choices: [
          { value: 'all', label: t('All') },
          { value: 'initiate', label: t('Initiate') },
          { value: 'view', label: t('View') },
        ],
        onChange: tab => {
          this.activeTab = tab
        },
      })}
      ${this.roles.show(() =>
        this.employees.show(
          showResignationForm,
          this.activeTab === 'view' ? t('Running separations appear here.') : '',
        ),
      )}
    </main>`
  }
}
