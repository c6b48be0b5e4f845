/*
 * Puts together the page of an employee's own details: each kind of section is mapped to the view
 * that draws it, with the tab and the picture passed along. The card is drawn from what is at
 * hand, then redrawn after a new read of the profile.
 */
import { after } from '#base/scope'
import { view } from '#frame/slot'
import { readEmployeeProfile } from '#session/employee'
import { profileCard } from '../card'
import { ConfiguredTab } from '../openTab'
import { ofEmployee } from '../profile.server'
import { SectionPage, type SectionViews } from '../sectionPage'
import { aboutMeTab, bankDetails, personalInfomation } from './personalInfomation'
import { ProfilePicture } from './picture'

export default class AboutMe extends SectionPage {
  protected readonly tab = new ConfiguredTab(this, 'aboutMe', ofEmployee)
  /**
   * The card and the picture section share this one object.
   */
  private picture = new ProfilePicture(this)
  /** Keeps the card up to date. */
  private refresh = () =>
    readEmployeeProfile().then(
      () => this.requestUpdate(),
      () => {},
    )
  /**
   * Fields are set from top to bottom, so refresh has to stand above this line.
   */
  protected override onSaved = this.refresh

  /** The card shows what is known already: the section goes first. */
  override init() {
    after(500, this.refresh, this.signal)
  }

  protected readonly views: SectionViews = {
    BankDetails: options => view('sectionForm', { ...options, kind: bankDetails(options.section) }),
    OrgDetails: options => view('attributeSection', { ...options, tabId: aboutMeTab }),
    ProfilePicture: options =>
      view('profilePicView', { ...options, picture: this.picture, approverRows: this.tab.approverRows }),
    other: options => view('sectionForm', { ...options, kind: personalInfomation(options.section) }),
  }

  protected override card() {
    return profileCard({ picture: this.picture })
  }
}
