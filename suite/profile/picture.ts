/*
 * Takes in profile pictures for two services and reports a picture that still waits for approval.
 * A file is checked and stored first, and from then on just its stored name travels through the
 * change request and the record. It becomes an address when it is applied to the person or sent in
 * a reply. The bank joining photo takes a shorter way: it goes into the record without a request.
 */
import { stagedPhotoOf } from '#suite/bank/pensionerPhoto'
import type { Company } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { type Answers, type Asking, bare, good, refuse } from '#suite/suite'
import { field, fieldsFor, isOnlyViewer, type Section } from './configuration'
import { approverTypeOf, pendingOf, recordsOf, requestChange } from './dossier'
import { sectionOf } from './sections'

const sectionId = 315

export const pictureSection = ({ code }: Company): Section => ({
  id: sectionId,
  tabId: 1,
  code: 'ProfilePicture',
  name: 'Profile picture',
  fields: [
    field.document('ProfilePicture', 'Profile picture'),
    ...(code === 'AMBRA'
      ? [
          field.document('ProfilePhoto', 'Profile photo'),
          field.document('BankJoiningPhoto', 'Bank joining photo'),
        ]
      : []),
  ],
  // One empty record, so that the joining photo has a record to be written to.
  seed: () => [{}],
  applied(person, { ProfilePicture }) {
    person.photo = addressOf(String(ProfilePicture))
  },
})

/** Gives the name under which it is stored. */
function keepPicture({ suite, company, person, body: { UploadedFile: file } }: Asking, code: string) {
  // The field must exist for this person and be open to change. Where the section has no joining
  // photo, that upload is refused here.
  const isOpen = fieldsFor(sectionOf(company, sectionId), person).some(
    one => one.fieldCode === code && one.editFlag,
  )
  if (!isOpen || isOnlyViewer(person)) refuse('This picture can not be changed.')
  if (!(file instanceof File) || !file.type.startsWith('image/')) refuse('This file is not a picture.')
  return keepFile(suite, file)
}

function changePicture(asking: Asking) {
  const { company, person } = asking
  // The file is stored before the change is requested, since the request carries the stored name.
  const name = keepPicture(asking, 'ProfilePicture')
  const waits = requestChange(company, person, sectionOf(company, sectionId), {
    values: { ProfilePicture: name },
  })
  return { waits, address: addressOf(name) }
}

export const microService: Answers['microService'] = {
  uploadEdProfilePicture(asking) {
    const { company, person, body } = asking
    const section = sectionOf(company, sectionId)
    // The two spaces at the end belong to the key; without them the value is not found.
    if (body['MyTeam  '] !== 'N') refuse('The team is missing.')
    // Accepts -1 or the section's own type, with 0 standing in where it has none. A missing value
    // becomes NaN, which is not in the list, and is refused.
    if (![-1, approverTypeOf(person, section) ?? 0].includes(Number(body.ApproverTypeID)))
      refuse('The approver type does not belong to this section.')
    if (body.TransType === 'SaveBankJoiningPhoto') {
      const name = keepPicture(asking, 'BankJoiningPhoto')
      recordsOf(company, person, section)[0]!.values.BankJoiningPhoto = name
      return { empphoto: addressOf(name) }
    }
    const { waits, address } = changePicture(asking)
    return good({ empphoto: address }, { message: waits ? 'Your picture has been sent for approval' : '' })
  },
  getUsersStagingProfilePhoto({ company, person }) {
    // A pensioner's staged photo goes before a pending request and is answered as it is.
    const ofPensioner = stagedPhotoOf(company, person)
    if (ofPensioner) return bare(ofPensioner)
    const [staged] = pendingOf(company, person, sectionOf(company, sectionId))
    const employeePhoto = staged ? addressOf(String(staged.values?.ProfilePicture)) : null
    return bare({ status: staged ? 'Pending' : null, employeePhoto, message: null })
  },
}

export const core: Answers['core'] = {
  uploadProfileImage(asking) {
    const { waits, address } = changePicture(asking)
    // The address is given just when the picture is already in force; null tells that it waits.
    return { Table4: waits ? null : address }
  },
}
