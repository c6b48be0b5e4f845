/*
 * Opens stored proof documents and builds the two attachment fields of a proof entry, for the
 * proof itself and for the address proof. Both fields share one upload and the same questions
 * before a document is added or removed. What an attachment holds as its data is the stored path,
 * so a document from an existing entry and one just uploaded are handled alike.
 */
import { settings } from '#base/settings'
import { session } from '#base/vars'
import { openInApp, openOutside } from '#device/browser'
import { photosAndDocuments, roughly } from '#device/chosenFiles'
import { getStoragePermission } from '#device/permissions'
import { toastAlert } from '#frame/toast'
import { type AnyView, t } from '#frame/view'
import { Attachments, askToRemove } from '#ui/attachments'
import { storedDeclaration } from '../store'
import { doDownload, uploadProof } from './proofs.server'

export async function openStoredDocument(path: string) {
  const address = await doDownload(path)
  // An empty address ends here with a message, so neither way of opening gets one.
  if (!address) toastAlert(t('This document is not available.'), 3000)
  else if (session.device.iOS) await openInApp(address)
  else openOutside(address)
}

/** What an attachment field starts with, for an entry's stored path. */
export const proofFile = (path = '') =>
  path ? [{ name: path.split(/[\\/]/).pop()!, data: path, open: () => openStoredDocument(path) }] : []

async function mayAdd() {
  // While the device isn't ready the right side isn't evaluated, and adding goes ahead without a
  // permission request.
  const isAllowed = !settings.isDeviceReady || (await getStoragePermission())
  if (!isAllowed) toastAlert(t('Please provide permission to access device storage and camera.'), 4000)
  return isAllowed
}

async function mayRemove() {
  const isSure = await askToRemove()
  if (isSure) toastAlert(t('Attachment removed'))
  return isSure
}

/**
 * The financial year is read at each upload, not when the field is built, so it follows the
 * declaration stored at that moment.
 */
const upload = (file: File) => uploadProof(file, storedDeclaration().EmployeeDetails.FinYear)

const common = { mayAdd, mayRemove, nameOf: (path: string) => path }

export const proofAttachment = (host: AnyView) =>
  new Attachments(host, upload, {
    ...common,
    label: t('Attach the proof'),
    photo: { width: 1080, height: 1080, quality: 100 },
  })

export const addressAttachment = (host: AnyView) =>
  new Attachments(host, upload, {
    ...common,
    label: t('Address proof'),
    hint: t('Rented home, up to 1 MB'),
    takes: { endings: [...photosAndDocuments, 'eml', 'msg'], most: roughly(1) },
    photo: { width: 680, height: 840, quality: 100, keepsCopy: true },
    hasAlbum: true,
  })
