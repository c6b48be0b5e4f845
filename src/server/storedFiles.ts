import { getCompanyCode, getEmployeeCode } from '#session/identity'
import { user } from '#session/user'
import { coreService, otherService } from './servers'

/** Where the files of some modules lie; the others' names are whole. */
const folders = {
  rnr: '/Documents/Badges/BadgeModuleCommonImages/',
  roster: '/Image/SiteManagement/TempImages/',
  ed: '/Image/SiteManagement/TempImages/',
}

const askForLink = (key: string) => async (name: string, module?: keyof typeof folders) => {
  const request = {
    filename: (module ? folders[module] : '') + name,
    Token: user?.authToken ?? '',
    TokenValue: getCompanyCode(),
  }
  return (await coreService.post(key, request, { quiet: true })).Message
}

/** The address at which a stored file can be read for a while: where it lies, "?" and the right to read it. */
export const getSasURL = askForLink('createSasUrl')
export const getClaimSasURL = askForLink('getPics')

export interface Uploaded {
  /** The name under which the file is stored. */
  name: string
  address: string
}

interface Target {
  /** As "LeaveManagementSystem/tempfiles". */
  folder: string
  base?: '_file_upload_path' | '_inv_upload_image'
}

/** An upload's reply is a text: "success" or what is wrong, "||", the name, "||", unused, "||", the address. */
const fieldsOf = (reply: unknown) => String(reply).split('||')

function refusal(reply: unknown) {
  const [status = ''] = fieldsOf(reply)
  return status.toLowerCase() === 'success' ? undefined : status
}

const uploaders = {
  _file_upload_path: otherService('_file_upload_path', undefined, refusal),
  _inv_upload_image: otherService('_inv_upload_image', undefined, refusal),
}

/** Stores a file that the user attaches. */
export async function uploadImgPdfFile(
  file: File,
  { folder, base = '_file_upload_path' }: Target,
): Promise<Uploaded> {
  const body = new FormData()
  body.append(
    'file',
    file,
    `${getCompanyCode()}_${getEmployeeCode()}_${Date.now()}.${file.name.split('.').pop()}`,
  )
  body.append('EmpCode', getEmployeeCode())
  body.append('CompanyCode', getCompanyCode())
  body.append('AuthToken', user?.authToken ?? '')
  const query = { ModuleName: folder, IsOriginalFileName: 'False', DocumentOf: '', Type: 'Document' }
  const [, name = '', , address = ''] = fieldsOf(await uploaders[base]('', { query, body, reply: 'text' }))
  return { name, address }
}
