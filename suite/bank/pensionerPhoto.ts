/*
 * Takes a pensioner's new picture through approval. An upload stores the file and adds a request
 * that names a branch manager as approver; the person's photo stays as it was meanwhile. The
 * approver's answer goes to decide, and the handler under decided copies the picture to the person
 * once the status is Approved. The branch lists here let the client find an approver first.
 */
import { requestOf } from '#suite/approvals/approvals'
import { todayOf } from '#suite/calendar'
import { type Company, isSameCode, type Person, personOf } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { addRequest, decide, requestsOf } from '#suite/requests'
import { type Answers, refuse } from '#suite/suite'
import { branchesOf, managerOf, ownPension } from './pensioners'

/**
 * Sent to the client inside the config value, as 12:BranchManager, and expected back as attId;
 * with another attId getAttributes gives an empty list.
 */
const branchAttribute = 12

/** The picture that a pensioner sent last, and what became of it. */
export function stagedPhotoOf(company: Company, { code }: Person) {
  // Searches from the end of the list, so earlier pictures of the same person are passed over.
  // Undefined means that none was sent.
  const sent = requestsOf(company).findLast(
    ({ module, employee }) => module === 'pensionerprofile' && employee === code,
  )
  return (
    sent && { status: sent.status, employeePhoto: sent.details.photo, comment: sent.decisionRemark ?? null }
  )
}

export const microService: Answers['microService'] = {
  editProfileconfig: () => [{ configValue: `${branchAttribute}:BranchManager` }],

  getAttributes: ({ company, query }) =>
    (Number(query.attId) === branchAttribute ? branchesOf(company) : []).map(({ unitId, code, name }) => ({
      id: branchAttribute,
      unitId,
      attributeTypeDescription: 'Branch',
      attributeUnitCode: code,
      attributeUnitDescription: name,
      parentUnit: null,
    })),

  getBranchManager({ company, query }) {
    const branch = branchesOf(company).find(({ unitId }) => unitId === Number(query.AttributeUnitId))
    // managerOf gives null both for an unknown unit and for a branch without a manager, so both
    // end in this refusal.
    return managerOf(company, branch) ?? refuse('This branch has no manager at present.')
  },

  uploadPensionerProfilePic({ suite, company, person, body: { File: file, ApproverCode } }) {
    // The checks run before keepFile, so a refused upload stores nothing.
    if (ownPension(company, person).isFamily) refuse('This picture can not be changed.')
    // One picture may wait at a time. Once it is approved or rejected, the next can be sent.
    if (stagedPhotoOf(company, person)?.status === 'Pending')
      refuse('Your last picture still waits for approval.')
    if (!(file instanceof File) || !/^image\/(jpeg|png)$/.test(file.type))
      refuse('This file is not a picture.')
    // The manager of any branch will do, not just of the one that pays this pension.
    if (!branchesOf(company).some(({ manager }) => isSameCode(manager, ApproverCode)))
      refuse('The approver manages no branch.')
    const today = todayOf(company)
    addRequest(company, {
      employee: person.code,
      module: 'pensionerprofile',
      subModule: 'ProfilePicture',
      applied: company.now(),
      from: today,
      to: today,
      approvers: [ApproverCode],
      details: { description: 'New profile picture', photo: addressOf(keepFile(suite, file)) },
    })
  },

  getStagingProfilePhotoByStagingId({ company, person, query }) {
    // requestOf reads the id from a body, so the query's stagingId is handed over in that shape.
    const { id, details } = requestOf({ company, person, body: { ID: query.stagingId } })
    return { stagingId: Number(id), employeePhoto: details.photo }
  },

  approvePensionerProfilePic({ company, person, body: { stagingId, isApproved, comment } }) {
    decide(company, stagingId, {
      status: isApproved ? 'Approved' : 'Rejected',
      remark: comment,
      by: person.code,
    })
  },
}

/**
 * The key is the module name under which uploadPensionerProfilePic files its request; change both
 * together.
 */
export const decided: Answers['decided'] = {
  pensionerprofile(company, { status, employee, details }) {
    // A rejected picture stays in its request and leaves the person's photo alone.
    if (status === 'Approved') personOf(company, employee).photo = String(details.photo)
  },
}
