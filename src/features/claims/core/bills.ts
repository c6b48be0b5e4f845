import { extensionOf, uploadImgPdfFile } from '#server/storedFiles'
import { getCompanyCode, getEmployeeCode, loginFields } from '#session/identity'
import { downloadAttachment } from '#ui/storedAttachment'
import type { NamedClaim } from './claimInHand'

const tempFolder = 'ClaimManagementSystem\\tempfiles'

export interface BillUpload {
  /** The newer upload service wants the login in its address, and its folder with a slash. */
  hasToken?: boolean
  folder?: string
  /** Sends the file alone, under the micro-services' token. */
  hasBearer?: boolean
}

/** Stores a bill, and gives the name under which it is stored. */
export async function uploadBill(file: File, { hasToken, folder, hasBearer }: BillUpload = {}) {
  const { Token, TokenValue } = loginFields()
  const { name } = await uploadImgPdfFile(file, {
    folder: folder ?? (hasToken ? 'ClaimManagementSystem/tempfiles' : tempFolder),
    name: `${getCompanyCode()}_${getEmployeeCode()}_M_.${extensionOf(file)}`,
    query: hasToken ? { TokenValue, AuthToken: Token } : undefined,
    ...(hasBearer && { hasBearer, fields: {} }),
    refusalText: 'Error uploading image',
  })
  return name
}

export const downloadBill = (
  name: string,
  claim: Record<keyof NamedClaim, string | number>,
  whenMissing?: (isRefused: boolean) => unknown,
) => downloadAttachment(name, { ...claim, DocumentOf: tempFolder }, whenMissing)
