/*
 * Shows each identity document as a card and opens the popups for changes and for the approvers.
 * The field configuration and the documents are fetched as one content, because the questions are
 * built from both. A single form reads all the cards, and the popup gets the same questions to
 * fill in.
 */
import { sessionVars } from '#base/vars'
import { showPopup } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { Fetched } from '#ui/states'
import { rowsOfSection } from '../../approval'
import { isProfileFieldShown, type ProfileStoredRecord } from '../../form/fields'
import { ProfileForm } from '../../form/profileForm'
import { readingCard } from '../../form/recordCard'
import { noDataState } from '../../openTab'
import { type ApproverRow, getEDFieldConfig } from '../../profile.server'
import type { SectionOptions } from '../../sectionPage'
import { getFamilyMemberIdentityDetails } from './identity.server'
import { identityForm } from './identityForm'

/** The identity documents of the employee's family members. */
export default class FamilyMemberIdentity extends View<SectionOptions & { approverRows?: ApproverRow[] }> {
  private content = new Fetched(this, async () => {
    const { tab, section } = this.options
    // Both requests run side by side. If either fails the whole content fails, so no form is ever
    // built without its number rules.
    const [{ fields, role }, { familyIdentityDetails: records, familyIdentityValidations }] =
      await Promise.all([getEDFieldConfig(tab.tabId, section.sectionId), getFamilyMemberIdentityDetails(tab)])
    return {
      role,
      records,
      questions: identityForm(fields.filter(isProfileFieldShown), familyIdentityValidations, records),
    }
  })

  /**
   * The questions are handed over as a function because the content hasn't arrived when this field
   * is set; reading it right away would throw.
   */
  private form = new ProfileForm(this, () => this.content.value!.questions)

  /**
   * Relies on `isBusy` in `render`: the buttons stay disabled until the approval is there and the
   * content has loaded, which is what the assertions take for granted.
   */
  private open(dataModel?: ProfileStoredRecord) {
    const { section, approval } = this.options
    const { role, questions } = this.content.value!
    const to = { sectionId: section.sectionId, role, approval: approval! }
    const onSaved = () => {
      // Loading the content again also rebuilds `questions`, whose note about a document already
      // on record is drawn from the records.
      this.content.load()
      this.options.onSaved?.()
    }
    return showPopup('familyIdentityPopup', { dataModel, questions, to, onSaved })
  }

  private showApproverPopup = () => {
    const { approverRows = [], section } = this.options
    return showPopup('approverFamilyPopup', { approverData: rowsOfSection(approverRows, section.sectionId) })
  }

  override render() {
    const isBusy = !this.options.approval || this.content.isLoading
    // Cards are named by their place in the list, counted from 1, so a document's number can
    // change when the list does.
    const card = (record: ProfileStoredRecord, index: number) =>
      readingCard(this.form, {
        name: `${t('Identity Details')} ${index + 1}`,
        record,
        onEdit: () => this.open(record),
        isBusy,
      })
    return this.content.show(
      ({ records }) => html`<div class="stack">
        <div class="d-flex align-items-center">
          <h2 class="flex-fill">${t('Identity Details')}</h2>
          <button class="btn btn-link btn-sm" ?disabled=${isBusy} @click=${this.showApproverPopup}>
            ${t('Approver')}
          </button>
          ${
            sessionVars.viewProfile
              ? nothing
              : html`<button class="btn btn-light btn-sm" ?disabled=${isBusy} @click=${() => this.open()}>
                  <i class="bi bi-plus-lg"></i>${t('Add')}
                </button>`
          }
        </div>
        ${records.length ? records.map(card) : noDataState()}
      </div>`,
    )
  }
}
