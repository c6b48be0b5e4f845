/*
 * Makes the upload fields of the referral form for a photo, a video and resumes, each with its
 * endings and label, and with uploadFile to store what is chosen. They are keyed as the submission
 * names them, so the page finds the uploads of a field by its key.
 */
import { largestVideo, photos } from '#device/chosenFiles'
import { askForStoragePermissions } from '#device/files'
import { type AnyView, t } from '#frame/view'
import { Attachments } from '#ui/attachments'
import type { FileKey } from './referral'
import { uploadFile } from './referrals.server'

/**
 * The hint is made from the endings: 'pdf' and 'doc' read PDF, DOC.
 */
const taking = (endings: string[], most?: number) => ({
  takes: { endings, most },
  hint: endings.join(', ').toUpperCase(),
})

export const candidateFiles = (host: AnyView): Record<FileKey, Attachments<string>> => ({
  personphoto_path: new Attachments(host, uploadFile, {
    ...taking(photos),
    label: t('Add a photo'),
    photo: { width: 720, height: 1280, quality: 100, keepsCopy: true },
    mayAdd: () => askForStoragePermissions('Please provide storage access to add a photo.').then(() => true),
  }),
  personvideo_path: new Attachments(host, uploadFile, {
    ...taking(['mp4', 'mov', 'webm'], largestVideo),
    label: t('Add a video'),
    photo: false,
  }),
  personresume_path: new Attachments(host, uploadFile, {
    ...taking(['pdf', 'doc', 'docx']),
    label: t('Add a resume'),
    photo: false,
    limit: 5,
  }),
})
