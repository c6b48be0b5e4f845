/*
 * Draws a searchable, paged list of cards with one RepA each and the counts of pending and closed
 * roles. The rows come from getRevaDashboard for the view's search text, and the View action leads
 * on to that RepA's roles.
 */
import { navigate } from '#frame/pages'
import { View } from '#frame/view'
import { avatar, faceOf } from '#ui/person'
import { listCard } from '../../staffCards'
import { AppraisalList } from '../roleList'
import { getRevaDashboard } from './closure.server'

function openRoles(repaCode: string) {
  // "Back" is to lead to this sub-tab.
  history.replaceState(history.state, '', '#cdsCommonLayout/myteam/revaCloser')
  // Must follow replaceState, which would otherwise rewrite the entry of the page just opened. The
  // encoding keeps a slash in the code from splitting the path.
  navigate(`cdsRevaRolesLayout/${encodeURIComponent(repaCode)}`)
}

/** The RepAs whose closures a RevA reviews. */
export default class RevaDashboard extends View<{ searchText: string }> {
  private repas = new AppraisalList(
    this,
    () => this.options,
    ({ searchText }, page) => getRevaDashboard(searchText, page),
  )

  override render() {
    // A count of 0 is passed as empty text, and a row without a code gets no View action.
    return this.repas.cards(repa =>
      listCard({
        picture: avatar(repa.repaEmployeeName, faceOf(repa.repaEmployeeCode)),
        title: repa.repaEmployeeName || '-',
        values: {
          'RepA Id': repa.repaEmployeeCode,
          'RepA Name': repa.repaEmployeeName,
          'Budgetary/Measurable': repa.measurablePendingCount || '',
          'Non Measurable': repa.nonMeasurablePendingCount || '',
          'Total Pending': repa.totalPendingCount || '',
          'Total Closed': repa.totalClosedCount || '',
        },
        actions: [!!repa.repaEmployeeCode && ['View', () => openRoles(repa.repaEmployeeCode)]],
      }),
    )
  }
}
