import { getDeviceInformationOS } from '#device/information'
import type { AnyView } from '#frame/view'
import { Attachments } from '#ui/attachments'
import { uploadBill } from '../core/bills'

/** The one file that an approver may add to a claim. */
export const approverFile = (host: AnyView) =>
  new Attachments(host, file => uploadBill(file), {
    photo: { quality: 100, width: 720, height: 1280 },
    hasAlbum: getDeviceInformationOS() === 'iOS',
  })
