/*
 * Ties the sections of the family tab to the views that draw them. A section without an entry of
 * its own falls to `other`, the general form, whose kind is derived from the section.
 */
import { view } from '#frame/slot'
import { personalInfomation } from '../../aboutMe/personalInfomation'
import { ConfiguredTab } from '../../openTab'
import { ofEmployee } from '../../profile.server'
import { SectionPage, type SectionViews } from '../../sectionPage'

export default class FamilyPage extends SectionPage {
  protected readonly tab = new ConfiguredTab(this, 'family', ofEmployee)

  protected readonly views: SectionViews = {
    FamilyDetails: options => view('family', options),
    NominationDetails: options => view('nominationDetails', options),
    // The approver rows are read from the tab at each call, not once when the page is made.
    FamilyMemberIdentityDetails: options =>
      view('familyMemberIdentity', { ...options, approverRows: this.tab.approverRows }),
    other: options => view('sectionForm', { ...options, kind: personalInfomation(options.section) }),
  }
}
