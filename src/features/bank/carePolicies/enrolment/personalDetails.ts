/*
 * Draws the first step of an enrolment: the member's details, the address for the policy, and the
 * account to be debited. The two outer cards only show the member's record, while the boxes
 * between them are bound to the enrolment's `address` and `place` forms, which hold what is typed.
 * The member's registered address gets into those boxes when the user presses the copy button.
 */
import { addressLineLimit } from '#features/bank/pensioner/details/address'
import { branchName } from '#features/bank/pensioner/payingBranch.server'
import { html, nothing, t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { digits } from '#ui/typing'
import { branchFacts } from '../branchProperties'
import { factGroup } from '../transactions/transactionFacts'
import { registeredAddress } from './address'
import type { Enrolment } from './enrolment'
import type { PolicyMember } from './enrolment.server'
import { fieldGroup } from './pieces'

const onCard = (title: string, values: Record<string, string>) =>
  factGroup(title, facts(values, { missing: '-', isInPairs: true }), true)

/**
 * The button is drawn where the registered address has at least one key. Keys are counted and not
 * their values, so a key with an undefined value would count as well.
 */
function addressFields({ address, place }: Enrolment, member: PolicyMember) {
  const registered = registeredAddress(member)
  function copy() {
    // Taken before the reset, so that they can be put back after it. The registered address goes
    // on last, on top of them.
    const { values } = address
    // Clears the boxes first: one may hold a mistyped place, which is no value of the form.
    address.reset()
    address.set(values)
    address.preset(registered)
  }
  return html`
    ${
      Object.keys(registered).length
        ? html`<button class="btn btn-light px-3" type="button" @click=${copy}>
            ${t('Copy my registered address')}
          </button>`
        : nothing
    }
    ${field({
      label: t('Address line'),
      type: 'textarea',
      maxLength: addressLineLimit,
      hasCounter: true,
      ...address.bind('addressLine'),
    })}
    ${place.field('country', t('Country'))} ${place.field('state', t('State'))} ${place.field('city', t('City'))}
    ${field({ label: t('PIN code'), inputMode: 'numeric', typing: digits, ...address.bind('pinCode') })}
    ${field({
      label: t('Alternate mobile number (optional)'),
      type: 'tel',
      typing: digits,
      ...address.bind('alternateNo'),
    })}`
}

/** The member, the address for this policy, and the account that pays for it. */
export function memberDetails(enrolment: Enrolment, member: PolicyMember) {
  // The branch's facts are spread last, so one that had the label 'Branch' or 'Account number'
  // would replace the value above it.
  const { empDetail, contact, accountNumber, pensionPayingBranch: branch, masterProperties } = member
  return html`
    ${onCard('Member', {
      Name: empDetail.nameWithoutSalutation,
      'Date of birth': dayText(empDetail.dateOfBirth),
      'Mobile number': contact.mobileNumber,
    })}
    ${fieldGroup('Address for this policy', addressFields(enrolment, member))}
    ${onCard('Account to be debited', {
      'Account number': accountNumber,
      Branch: branchName(branch.attributeUnitDescription, branch.attributeUnitCode),
      ...branchFacts(masterProperties),
    })}`
}
