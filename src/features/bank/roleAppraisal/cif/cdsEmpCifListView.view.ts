/*
 * Lists the user's own roles for the chosen year as cards, and opens the popup with a role's CIF
 * rows from its card. A user with a team also gets a hint where the team's roles are found.
 */
import { user } from '#base/user'
import { showPopup } from '#frame/popups'
import { t, View } from '#frame/view'
import { listCard } from '../../staffCards'
import { AppraisalList, ownHead } from '../roleList'
import { chosenYear } from '../years'
import { type CifRole, getEmpCifList } from './cif.server'

/**
 * Gives the name with the code in brackets if both are there, else the name alone; a code without
 * a name is dropped.
 */
const authorityOf = ({
  reportingAuthorityEmployeeName: name,
  reportingAuthorityEmployeeCode: code,
}: CifRole) => (name && code ? `${name} (${code})` : name)

/** One's own roles, to tag customers to. */
export default class CdsEmpCifList extends View {
  /**
   * The year serves as the narrowing but is not passed on, as getEmpCifList reads through
   * readOfYear.
   */
  private roles = new AppraisalList(this, chosenYear, (_, page) => getEmpCifList(page))

  override render() {
    const hint = user?.TeamCount ? t('Those of your team are in “My team”, under “CIF approval”.') : undefined
    const card = (role: CifRole) =>
      listCard({
        ...ownHead(role.roleDescription, role.roleStartDate, role.roleEndDate),
        values: { 'Role Type': role.roleType, 'Reporting Authority': authorityOf(role) },
        actions: [['View Details', () => showPopup('cdsAddCIFPopupView', { details: role })]],
      })
    return this.roles.cards(card, hint)
  }
}
