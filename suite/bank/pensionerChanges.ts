/*
 * Lets pensioners change their contact details, addresses, dependants and identity documents, and
 * shows them what became of each change. Contact details and the emergency contact take effect at
 * once. The other changes go to the branch manager as a request, while the change waits in the
 * profile with an `apply` function. When the request is approved, `decided` finds the change by
 * the request's id and runs that function.
 */
import { dayOf } from '#base/days'
import { personOf } from '#suite/company'
import { keepFile } from '#suite/files'
import { entriesOf } from '#suite/profile/masters'
import { addRequest, findRequest } from '#suite/requests'
import { dayFirst } from '#suite/sent'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { type Change, labelOf, masked, profileOf, type Values } from './pensionerProfiles'
import { ownPension } from './pensioners'

// What pensioners change in their profiles, and what became of it.

const isId = (code: string) => /(?<!Email)(Id|ID)$/.test(code)

/**
 * Goes by the fields in `after`, so fields that weren't sent for are not compared. A field missing
 * before counts as null, and so equals one that was left empty.
 */
const allChanged = ({ before, after }: Pick<Change, 'before' | 'after'>) =>
  Object.keys(after).filter(code => (before[code] ?? null) !== after[code])

/**
 * Ids are left out for the approver, who sees the name beside them: `StateId` goes, `State` stays.
 * `PersonalEmailId` ends in "Id" too but is a real value, so the pattern spares it.
 */
const changedCodes = (change: Pick<Change, 'before' | 'after'>) =>
  allChanged(change).filter(code => !isId(code))

/** What was sent for these fields; null for an empty one. */
const sentFor = (codes: string[], body: Record<string, string>): Values =>
  Object.fromEntries(codes.map(code => [code, body[code] || null]))

/** Sends a change to the manager of the paying branch. `document` is the name of a stored file. */
function askForApproval({ company, person }: Asking, change: Omit<Change, 'at'>, document?: string) {
  const { changes } = profileOf(company, person)
  const isWaiting = ({ section, requestId }: Change) =>
    section === change.section && findRequest(company, requestId)?.status === 'Pending'
  // The check covers the section, not the single record: while one address waits, a change of
  // another address is refused too.
  if (changes.some(isWaiting)) refuse('An earlier change of these details still waits for approval.')
  const codes = changedCodes(change)
  // A new document alone is enough for a request, even if no field differs.
  if (!codes.length && !document) refuse('Nothing has been changed.')
  const shown = (values: Values) => Object.fromEntries(codes.map(code => [code, masked(code, values[code])]))
  const at = company.now()
  // The module 'ed' is the name under which `decided` below handles the outcome. The three objects
  // in `change` hold old values, new values and labels under the same field codes.
  const { id } = addRequest(company, {
    employee: person.code,
    module: 'ed',
    subModule: `Pensioner${change.section}`,
    applied: at,
    from: dayOf(at),
    to: dayOf(at),
    approvers: [ownPension(company, person).branch.manager!],
    details: {
      description: change.description,
      change: [
        shown(change.before),
        { ...shown(change.after), UploadedDocument: document && `stored/${document}` },
        Object.fromEntries(codes.map(code => [code, labelOf(code)])),
      ],
    },
  })
  // The newest change goes first, which is the order `history` shows. The request's id is the link
  // that `decided` needs to find the change again.
  changes.unshift({ ...change, at, requestId: id })
  return good(null, { message: 'Your change has been sent for approval.' })
}

/**
 * Callers run this while preparing the arguments for `askForApproval`, so a missing file is
 * refused before anything else is checked there.
 */
const keep = ({ suite }: Asking, file: unknown) =>
  file instanceof File ? keepFile(suite, file) : refuse('The file is missing.')

const history =
  (section: string) =>
  ({ company, person }: Asking) =>
    profileOf(company, person)
      .changes.filter(change => change.section === section)
      .map(change => {
        // Contact changes have no request, and they took effect at once, so a change without one
        // shows as approved. Ids are listed here as well, unlike in the approver's view.
        const request = findRequest(company, change.requestId)
        return {
          description: change.description,
          requestedOn: dayFirst(change.at),
          status: request?.status ?? 'Approved',
          remark: request?.decisionRemark ?? null,
          changes: allChanged(change).map(code => ({
            fieldCode: code,
            fieldDescription: labelOf(code),
            oldValue: masked(code, change.before[code]),
            newValue: masked(code, change.after[code]),
          })),
        }
      })

/** Refuses a place or relation whose name isn't that of its id, or that lies in another place. */
function checkEntries({ company, body }: Asking) {
  // Each row names a list and, where there is one, the field with the id of the place above it.
  const lists = [['Country'], ['State', 'CountryId'], ['City', 'StateId'], ['FamilyRelation']] as const
  for (const [code, above] of lists) {
    const id = body[`${code}Id`]
    const entry = entriesOf(company, code === 'FamilyRelation' ? code : `${code}Id`).find(
      one => one.id === Number(id),
    )
    // A state, for example, must have the name that was sent and lie within the `CountryId` that
    // was sent. If both id and name are empty the field is skipped; if one of them is given
    // without the other, it is refused.
    const fits = entry?.description === body[code] && (!above || entry?.within === Number(body[above]))
    if ((id || body[code]) && !fits) refuse(`${labelOf(code)} is not valid.`)
  }
}

export const microService: Answers['microService'] = {
  UpdateContactDetailsBySelf({ company, person, body }) {
    // Exactly ten digits, so spaces or a country code are refused.
    if (!/^\d{10}$/.test(body.MobileNumber)) refuse('The mobile number is not valid.')
    const profile = profileOf(company, person)
    const before = profile.contact ?? {}
    const after = sentFor(['MobileNumber', 'AlternateMobileNumber', 'PersonalEmailId'], body)
    // Replaces the contact details as a whole: a field that was left empty becomes null and
    // doesn't keep its old value.
    profile.contact = after
    // The person's own record holds the number too, and the life certificates read it from there.
    person.mobile = body.MobileNumber
    profile.changes.unshift({
      section: 'Contact',
      description: 'Contact details',
      at: company.now(),
      before,
      after,
    })
  },

  UpdateAddressBySelf(asking) {
    const { company, person, body } = asking
    const profile = profileOf(company, person)
    checkEntries(asking)
    // The emergency contact is saved without approval and without an entry in the history. Its id
    // stays the same, or is '90' when there was none.
    if (body.AddressType === 'EMERGENCYContact') {
      profile.emergency = {
        ...sentFor(Object.keys(body), body),
        AddressId: profile.emergency?.AddressId ?? '90',
      }
      return
    }
    const address =
      profile.addresses.find(({ AddressId }) => AddressId === body.AddressId) ??
      refuse('This address does not exist.')
    // Takes just the fields that the stored address already has, so other parts of the request
    // can't get into it. Those that the request leaves out become null.
    const after = sentFor(Object.keys(address), body)
    return askForApproval(asking, {
      section: 'Address',
      description: address.AddressType!,
      before: { ...address },
      after,
      // Runs on approval and changes the stored address itself. `before` therefore has to be a
      // copy, or the history would show the new values as the old ones.
      apply: () => Object.assign(address, after),
    })
  },

  UpdateDependentBySelf(asking) {
    const { company, person, body, decrypt } = asking
    const dependant =
      profileOf(company, person).dependants.find(({ FamilyId }) => FamilyId === body.FamilyId) ??
      refuse('This dependant does not exist.')
    const group = entriesOf(company, 'BloodGroupID').find(({ id }) => id === Number(body.BloodGroupID))
    // The blood group's name is looked up from its id and not taken from the request, so the two
    // agree. `Aadhaar` and `PanCard` arrive encrypted and are stored decrypted; `masked` is
    // applied when they are shown.
    const after = {
      ...sentFor(['BloodGroupID', 'ContactNo', 'Email'], body),
      BloodGroup: group?.description ?? refuse('The blood group is not valid.'),
      Aadhaar: decrypt(body.Aadhaar, body.syncVal),
      PanCard: decrypt(body.PanCard, body.syncVal),
    }
    const change = {
      section: 'Dependent',
      description: `Dependant ${dependant.Name}`,
      before: { ...dependant },
      after,
      apply: () => Object.assign(dependant, after),
    }
    return askForApproval(asking, change, keep(asking, body.ProfilePicture))
  },

  UpdateIdentityBySelf(asking) {
    const { company, person, body, decrypt } = asking
    const { identities } = profileOf(company, person)
    const IdentityId: string = body.identityType
    // Only '2' and '3' are known; the object's number keys match these strings. Any other type is
    // refused.
    const IdentityType = { 2: 'PAN', 3: 'Aadhaar' }[IdentityId] ?? refuse('This document is not known.')
    const stored = identities.find(identity => identity.IdentityId === IdentityId)
    const after = { IdentityNumber: decrypt(body.identityValue, body.syncVal) }
    // If the person has no such document yet, `before` is empty and the old value shows as
    // missing. The new entry joins the list when it is approved, not when it is sent.
    const change = {
      section: 'Identity',
      description: IdentityType,
      before: { ...stored },
      after,
      apply: () =>
        stored ? Object.assign(stored, after) : identities.push({ IdentityId, IdentityType, ...after }),
    }
    return askForApproval(asking, change, keep(asking, body.File))
  },

  ViewAllContactDetailsTransactionByEmployeeCode: history('Contact'),
  ViewAllAddressDetailsTransactionByEmployeeCode: history('Address'),
  ViewAllDependentDetailsTransactionByEmployeeCode: history('Dependent'),
  ViewAllIdentityTransactionByEmployeeCode: history('Identity'),
}

export const decided: Answers['decided'] = {
  ed(company, { id, status, employee }) {
    // After any other decision the profile stays as it was; the change remains in the list, and
    // `history` reads its status from the request.
    if (status !== 'Approved') return
    const { changes } = profileOf(company, personOf(company, employee))
    changes.find(({ requestId }) => requestId === id)?.apply?.()
  },
}
