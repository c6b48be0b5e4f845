import { settings } from '#base/settings'
import { chequeRule, confirmationRule, hideShowFieldByBank, withConfirmation } from '../form/bankRules'
import type { SectionKind } from '../form/sectionForm.view'
import type { ProfileSection } from '../profile.server'
import { isVehicleSection, updateMaritalStatus, vehicleConfirmation, vehicleRule } from './rules'

/** The requests of these sections name this tab, in whichever they stand. */
export const aboutMeTab = '1'

/** In the bank's edition, the account into which it pays the salary. */
const salaryAccountTab = 118

const common = ({ tabId }: ProfileSection): SectionKind => ({
  tabId: aboutMeTab,
  namesEmployee: true,
  isReadOnly: settings.isAmbraApp && tabId === salaryAccountTab,
})

/** A section of one record about the employee. */
export const personalInfomation = (section: ProfileSection): SectionKind => ({
  ...common(section),
  rules: [updateMaritalStatus, vehicleRule],
  declaration: vehicleConfirmation,
  staysInEdit: isVehicleSection,
})

export const bankDetails = (section: ProfileSection): SectionKind => ({
  ...common(section),
  rows: { addPopup: 'edBankDetailsPopup' },
  rules: [hideShowFieldByBank, chequeRule, confirmationRule],
  withOwn: withConfirmation,
  showsDocument: () => !settings.isAmbraApp,
})
