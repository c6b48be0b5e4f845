import { showPopup } from '#frame/popups'
import { View } from '#frame/view'
import { listCard } from '../../staffCards'
import { AppraisalList, ownHead } from '../roleList'
import { chosenYear } from '../years'
import { type CifRole, getEmpCifList } from './cif.server'

const authorityOf = ({
  reportingAuthorityEmployeeName: name,
  reportingAuthorityEmployeeCode: code,
}: CifRole) => (name && code ? `${name} (${code})` : name)

/** One's own roles, to tag customers to. */
export default class CdsEmpCifList extends View {
  private roles = new AppraisalList(this, chosenYear, (_, page) => getEmpCifList(page))

  override render() {
    return this.roles.cards(role =>
      listCard({
        ...ownHead(role.roleDescription, role.roleStartDate, role.roleEndDate),
        values: { 'Role Type': role.roleType, 'Reporting Authority': authorityOf(role) },
        actions: [['View Details', () => showPopup('cdsAddCIFPopupView', { details: role })]],
      }),
    )
  }
}
