/*
 * Gives the two ways in which a new profile picture is sent, each behind the same interface, so
 * that the caller needn't know which service takes it. Each way is read once, with its fields and
 * approvers, and its `send` then uploads a file, tells the user how it went and reports whether
 * the picture is applied or pending. Both uploads run through `attempt`, which turns a failed
 * request into no reply.
 */
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { loading } from '#frame/loader'
import { tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { needNetwork, RequestError } from '#server/errors'
import { rowsOfSection } from '../approval'
import type { FieldConfig } from '../form/fields'
import { type ApproverRow, getEDApprovers, getTabConfig, ofEmployee } from '../profile.server'
import { aboutMeTab } from './personalInfomation'
import { type PictureKind, uploadEdProfilePicture } from './picture.server'
import {
  getEDApproverListDetails,
  getFieldConfigurationAndTabDetails,
  uploadImage,
} from './second/fixedForm.server'

export const pictureSectionId = 315

/** What became of a picture that was stored. */
interface SentPicture {
  /** None where only the pending check can tell. */
  status?: 'applied' | 'pending'
  address: string
}

/** The way that a new picture takes. */
export interface PictureWay {
  /** The pictures' fields, and maybe others. */
  fields: FieldConfig[]
  /** Nothing where it failed, which the user is told. */
  send(kind: PictureKind, file: File): Promise<SentPicture | undefined>
}

/** Waits for an upload under the loader; nothing where no reply came. */
async function attempt<T>(upload: () => Promise<T>) {
  // Stands outside the `try`, so that whatever it throws reaches the caller instead of counting as
  // no reply.
  await needNetwork()
  try {
    // The `await` matters: without it a rejected upload would leave the function past the `catch`.
    // What `loading()` returns runs after success and failure alike.
    return await upload().finally(loading())
  } catch (error) {
    // Only a failed request becomes undefined; other errors are passed on.
    if (!(error instanceof RequestError)) throw error
  }
}

export function pictureWay(
  { fields, role }: { fields: FieldConfig[]; role: string },
  approverRows: ApproverRow[],
): PictureWay {
  // The section's first row alone goes with the upload and decides the status; it is undefined
  // where the section has no rows.
  const [approver] = rowsOfSection(approverRows, pictureSectionId)
  return {
    fields,
    async send(kind, file) {
      const reply = await attempt(() => uploadEdProfilePicture({ kind, file, role, approver }))
      // No reply, a code other than 1 and a reply without data all end here, and the caller gets
      // undefined.
      if (reply?.code !== 1 || !reply.data)
        return void tell(reply?.message || 'Error in upload image, please try again.')
      toastAlert(t(reply.message || 'Image uploaded successfully'))
      const address = reply.data.empphoto
      // A joining photo counts as applied even where the section has an approver. For the other
      // kinds an approver row without a type leaves the status open.
      if (kind === 'BankJoiningPhoto' || !approver) return { status: 'applied', address }
      return { status: approver.sectionApproverTypeID ? 'pending' : undefined, address }
    },
  }
}

export const readPictureWay = async () =>
  pictureWay(...(await Promise.all([getTabConfig(aboutMeTab), getEDApprovers(aboutMeTab, ofEmployee)])))

const notSent = 'Unable to update your profile picture, please check your internet connection and try again'

/** The second generation's way, through the core web service. */
export async function readCorePictureWay(): Promise<PictureWay> {
  // The approvers are read together with the fields, before any picture is chosen, so `send`
  // judges by the list as it was then.
  const [{ fields }, approversOf] = await Promise.all([
    getFieldConfigurationAndTabDetails(),
    getEDApproverListDetails(),
  ])
  return {
    fields,
    async send(_, file) {
      const reply = await attempt(() => uploadImage(file))
      // No reply has its own message here, apart from a reply that refuses.
      if (!reply) return void tell(notSent, 'Alert!!')
      if (reply.Code !== 1)
        return void tell(
          reply.Message || 'Something went wrong, please try again.',
          textMessages.messageTitle.alert,
        )
      const isPending = approversOf(pictureSectionId).length > 0
      if (isPending) tell('Your profile picture uploaded and send for approval successfully', 'Success!')
      return { status: isPending ? 'pending' : 'applied', address: reply.Table4 }
    },
  }
}
