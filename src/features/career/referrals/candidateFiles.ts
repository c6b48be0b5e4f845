import { askForStoragePermissions, validateFile } from '#device/files'
import { type AnyView, t } from '#frame/view'
import { Attachments } from '#ui/attachments'
import type { FileKey } from './referral'
import { uploadFile } from './referrals.server'

/** Takes files with these endings, up to the usual size. */
function taking(...endings: string[]) {
  const kinds = new RegExp(`\\.(${endings.join('|')})$`, 'i')
  const hint = endings.join(', ').toUpperCase()
  return {
    accept: endings.map(ending => `.${ending}`).join(),
    hint,
    check: (file: File) =>
      kinds.test(file.name)
        ? validateFile(file, endings)
        : `${t('Please choose a file of these types:')} ${hint}`,
  }
}

export const candidateFiles = (host: AnyView): Record<FileKey, Attachments<string>> => ({
  personphoto_path: new Attachments(host, uploadFile, {
    ...taking('jpg', 'jpeg', 'png'),
    label: t('Add a photo'),
    photo: { width: 720, height: 1280, quality: 100, keepsCopy: true },
    mayAdd: () => askForStoragePermissions('Please provide storage access to add a photo.').then(() => true),
  }),
  personvideo_path: new Attachments(host, uploadFile, {
    ...taking('mp4', 'mov', 'webm'),
    label: t('Add a video'),
    photo: false,
  }),
  personresume_path: new Attachments(host, uploadFile, {
    ...taking('pdf', 'doc', 'docx'),
    label: t('Add a resume'),
    photo: false,
    limit: 5,
  }),
})
