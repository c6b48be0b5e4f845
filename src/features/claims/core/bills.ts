import { getCompanyCode, getEmployeeCode, loginFields } from '#base/identity'
import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { extensionOf, uploadImgPdfFile } from '#server/storedFiles'
import { downloadAttachment } from '#ui/storedAttachment'
import type { NamedClaim } from './claimInHand'

const tempFolder = 'ClaimManagementSystem\\tempfiles'

export interface BillUpload {
  /** The newer upload service wants the login in its address, and its folder with a slash. */
  hasToken?: boolean
  folder?: string
  /** Sends the file alone, under the micro-services' token. */
  hasBearer?: boolean
  /** Of the message that a bill was refused. */
  refusalTitle?: string
}

/** Stores a bill, and gives the name under which it is stored. */
export async function uploadBill(
  file: File,
  { hasToken, folder, hasBearer, refusalTitle = textMessages.messageTitle.alert }: BillUpload = {},
) {
  const { Token, TokenValue } = loginFields()
  const { name } = await uploadImgPdfFile(file, {
    folder: folder ?? (hasToken ? 'ClaimManagementSystem/tempfiles' : tempFolder),
    name: `${getCompanyCode()}_${getEmployeeCode()}_M_.${extensionOf(file)}`,
    query: hasToken ? { TokenValue, AuthToken: Token } : undefined,
    ...(hasBearer && { hasBearer, fields: {} }),
    tellRefusal: () => tell('Error uploading image', refusalTitle),
  })
  return name
}

export const downloadBill = (
  name: string,
  claim: Record<keyof NamedClaim, string | number>,
  whenMissing?: (isRefused: boolean) => unknown,
) => downloadAttachment(name, { ...claim, DocumentOf: tempFolder }, whenMissing)
