import { showPopup } from '#frame/popups'
import {
  getDependents,
  getMaskedIdentityDetails,
  getPensionerAddress,
  type PensionerPart,
  type PensionerTransaction,
} from './details.server'
import { type PensionerField, pensionerValue } from './fields'

/** What sets a section apart. One that isn't listed here is read by its id, and only shown. */
interface SectionKind {
  read?: () => Promise<PensionerField[][]>
  /** The code of the field that heads each record. */
  heading?: string
  /** These give true after a save. `refused` is the last change of the section, where it was. */
  editRecord?: (fields: PensionerField[], refused?: PensionerTransaction) => Promise<boolean | undefined>
  editSection?: () => Promise<boolean | undefined>
  /** The key of the request for its past changes. */
  history?: string
  /** Its records are shown in this, not under the section's heading. */
  view?: (section: PensionerPart) => unknown
}

const dependents: SectionKind = {
  read: getDependents,
  heading: 'Name',
  editRecord: fields => showPopup('pensionerDependentEditPopup', { id: pensionerValue(fields, 'FamilyId') }),
  history: 'ViewAllDependentDetailsTransactionByEmployeeCode',
}

const kinds: Record<string, SectionKind> = {
  'Personal Details': { view: section => showPopup('pensionerPersonalDetails', { section }) },
  'Contact Details': {
    editRecord: fields => showPopup('pensionerContactDetails', { fields }),
    history: 'ViewAllContactDetailsTransactionByEmployeeCode',
  },
  Addresses: {
    read: getPensionerAddress,
    heading: 'AddressType',
    editRecord(fields, refused) {
      const type = pensionerValue(fields, 'AddressType')
      return showPopup('pensionerEditAddressPopup', {
        id: `${type} ${pensionerValue(fields, 'AddressId')}`,
        fields,
        refused: refused?.description === type ? refused : undefined,
      })
    },
    history: 'ViewAllAddressDetailsTransactionByEmployeeCode',
  },
  'Dependent Details': dependents,
  Dependent: dependents,
  Identity: {
    read: getMaskedIdentityDetails,
    heading: 'IdentityType',
    editSection: () => showPopup('pensionerIdentityEditPopup'),
    history: 'ViewAllIdentityTransactionByEmployeeCode',
  },
}

export const sectionKind = ({ sectionName }: PensionerPart): SectionKind => kinds[sectionName] ?? {}
