/*
 * Lists the people who report to the user, with a search by name. A card opens the employee's
 * attributes in a popup or, where the server grants access, starts a transfer: the data is read
 * first, left in `sessionVars.organogramData`, and then the form's page opens. Replacing a manager
 * happens in a popup, and the list is read again if that was done.
 */
import { isOwnCode } from '#base/identity'
import { holding } from '#base/plainText'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { FollowingList } from '#ui/followingList'
import { searchBox } from '#ui/searchBox'
import { Fetched } from '#ui/states'
import { showAlertMessage, transferPerson } from './pieces'
import {
  getDataViewType,
  getEmployeeInfoAndAttrs,
  getTransferReportees,
  type Person,
} from './transferRequests.server'

const { transferMessages } = textMessages

const pageSize = 8

/** A manager's people: their attributes, and the way to a transfer for each. */
export default class ShowReporteesLayout extends View {
  @state() private searchCriteria = ''
  private reportees = new Fetched(this, getTransferReportees)
  /**
   * Pages are cut from the list in memory, with no further request. With 19 people found, index 0
   * gives 8, index 1 gives 8 and index 2 gives the last 3.
   */
  private cards = new FollowingList(
    this,
    () => this.found,
    async (found, index) => ({
      data: found.slice(index * pageSize, (index + 1) * pageSize),
      totalCount: found.length,
    }),
    { size: pageSize },
  )

  /**
   * Undefined until the reportees have loaded, which differs from an empty array, where nobody
   * matches.
   */
  private get found() {
    const isFound = holding(this.searchCriteria)
    return this.reportees.value?.reporteesData.filter(({ name }) => isFound(name))
  }

  private fetchEmployees = (text: string) => {
    this.searchCriteria = text
  }

  /**
   * An empty answer brings a warning rather than an empty popup.
   */
  private async loadAttributeView({ name, employeeCode }: Person) {
    const attributes = await getDataViewType(employeeCode, { signal: this.signal })
    if (attributes.length) await showPopup('showEmployeeAttributes', { name, attributes })
    else showAlertMessage('warning', t(transferMessages.no_attrs_found))
  }

  private async setupMyTransferCall(selectedEmployee: Person) {
    const { employeeCode } = selectedEmployee
    // The code is what the server is asked by, so without one there is nothing to read.
    if (!employeeCode) return showAlertMessage('error', t(transferMessages.no_emp_code))
    const currentEmpInfoAndAttrs = await getEmployeeInfoAndAttrs(employeeCode)
    // Whoever left the list during the read is not taken to the form, and the session stays as it
    // was.
    if (this.signal.aborted) return
    // Must come before `navigate`, because the form's page takes this value as it is created.
    sessionVars.organogramData = { selectedEmployee, currentEmpInfoAndAttrs }
    navigate('showAttributesLayout')
  }

  private async replaceManager() {
    // The popup gives true once a replacement is recorded; closing it otherwise leaves the list as
    // it is.
    if (await showPopup('quickReplacePopup')) this.reportees.loadAnew()
  }

  /**
   * The transfer button needs the access flag that came with the list, and is missing on the
   * user's own card.
   */
  private card = (reportee: Person) => html`
    <section class="card" aria-label=${reportee.name || 'NA'}>
      <div class="item">${transferPerson(reportee)}</div>
      <div class="d-flex gap-2 px-3 pb-3">
        <button class="btn btn-light btn-sm flex-fill" @click=${() => this.loadAttributeView(reportee)}>
          ${t('Attributes')}
        </button>
        ${
          this.reportees.value?.transferAccess && !isOwnCode(reportee.employeeCode)
            ? html`<button class="btn btn-light btn-sm flex-fill" @click=${() => this.setupMyTransferCall(reportee)}>
                ${t('Transfer')}
              </button>`
            : nothing
        }
      </div>
    </section>`

  override render() {
    const empty = {
      title: t('No data found'),
      text: t(this.searchCriteria ? 'Try another name.' : 'People who report to you appear here.'),
    }
    return html`
      <main class="app-main">
        ${searchBox({ label: t('Search by name'), text: this.searchCriteria, onInput: this.fetchEmployees })}
        ${this.reportees.show(() => this.cards.show(this.card, { empty, className: 'stack' }))}
      </main>
      <div class="app-actions">
        <button class="btn btn-primary w-100" @click=${this.replaceManager}>${t('Replace manager')}</button>
      </div>`
  }
}
