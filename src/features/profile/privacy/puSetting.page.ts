/*
 * Sets up the privacy tab: its sections are matched to the views that draw them, and the shared
 * SectionPage does the rest.
 */
import { view } from '#frame/slot'
import { chequeRule } from '../form/bankRules'
import type { SectionKind } from '../form/sectionForm.view'
import { ConfiguredTab } from '../openTab'
import { SectionPage, type SectionViews } from '../sectionPage'

/**
 * With mayDelete, a record can be opened for editing even where no field has its editFlag.
 */
const rows: SectionKind = { rows: { mayDelete: true, addPopup: 'edBankDetailsPopup' }, rules: [chequeRule] }

export default class PrivacySettings extends SectionPage {
  protected readonly tab = new ConfiguredTab(this, 'privacy_setting')

  protected readonly views: SectionViews = {
    BankDetails: options => view('sectionForm', { ...options, kind: rows }),
    OrgDetails: options => view('attributeSection', options),
    // Without rows, the form holds a single record and saves through setAboutMe.
    other: options => view('sectionForm', { ...options, kind: {} }),
  }
}
