/*
 * Gets an invoice from the camera or the album, has a service read it, and turns the answer into
 * voucher fields. The caller gets the file together with what was read, or nothing where no file
 * was picked or the service found no result.
 */
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { takePhoto } from '#device/camera'
import { chooseFile, photosAndPdfs } from '#device/chosenFiles'
import { getDeviceInformationOS } from '#device/information'
import { tell } from '#frame/popups'
import { formWith } from '#server/formWith'
import { optional, record, text } from '#server/read'
import { day } from '#server/readDates'
import { microService } from '#server/servers'
import { amount } from '#ui/money'
import { decimals } from '../../core/money'
import type { Voucher } from '../../core/vouchers'

declare global {
  interface Settings {
    /** The service that reads invoices. Without it none can be scanned. */
    invoiceParsingUrl: string
  }
}

export type InvoiceSource = 'camera' | 'album'

const reading = record({
  result: optional(
    record({ invoiceDate: day('MM/DD/YYYY'), invoiceId: text, vendorName: text, invoiceTotal: amount }),
  ),
})

const photo = { quality: 100, width: 720, height: 1280 }

/**
 * On iOS the album too goes through takePhoto; elsewhere it opens a file chooser, which also takes
 * PDFs.
 */
const pickInvoice = (from: InvoiceSource) =>
  from === 'album' && getDeviceInformationOS() !== 'iOS'
    ? chooseFile({ endings: photosAndPdfs, photo })
    : takePhoto({ from, ...photo })

function readInvoice(file: File) {
  const asked = { address: settings.invoiceParsingUrl, timeout: 60_000, zeroIsNone: true }
  return microService.post('invoiceParsing', formWith({ fileObject: file }), reading, asked)
}

/** A photographed or chosen invoice, and what it says. A date or a total that can't be read is left out. */
export async function addAtachmentFromOCR(from: InvoiceSource) {
  const file = await pickInvoice(from)
  if (!file) return
  const { result } = await readInvoice(file)
  // The message isn't awaited: the caller has its answer while the user still reads.
  if (!result) return void tell('You have not saved any invoices', textMessages.messageTitle.loginFail)
  const { invoiceDate, invoiceId, vendorName, invoiceTotal } = result
  // A missing date or total leaves its key out, but the number and the name are set even when
  // empty, so they can replace what was typed.
  const read: Voucher = {
    ...(invoiceDate && { ClaimDate: invoiceDate }),
    billMemoNo: invoiceId,
    nameOfSubDoctor: vendorName.replace(/\s+/g, ' '),
    ...(invoiceTotal && { BillAmount: invoiceTotal.toFixed(decimals()) }),
  }
  return { file, read }
}
