import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { user } from '#base/user'
import type { Query } from './addresses'
import { inside, map, text } from './read'
import { type Asked, coreService, harmless, otherService, quiet } from './servers'

/** Where the files of some modules lie; the others' names are whole. */
const folders = {
  rnr: '/Documents/Badges/BadgeModuleCommonImages/',
  roster: '/Image/SiteManagement/TempImages/',
  ed: '/Image/SiteManagement/TempImages/',
}

const link = inside('Message', text)

const askForLink = (key: string) => (name: string, module?: keyof typeof folders) => {
  const request = {
    filename: (module ? folders[module] : '') + name,
    Token: user?.authToken ?? '',
    TokenValue: getCompanyCode(),
  }
  return coreService.post(key, request, link, quiet)
}

/** The address at which a stored file can be read for a while: where it lies, "?" and the right to read it. */
export const getSasURL = askForLink('createSasUrl')
export const getClaimSasURL = askForLink('getPics')

interface Uploaded {
  /** The name under which the file is stored. */
  name: string
  address: string
}

interface Upload {
  /** As "LeaveManagementSystem/tempfiles". */
  folder: string
  base?: '_file_upload_path' | '_inv_upload_image'
  /** The name under which the file is sent; made of who sends it and when, unless given. */
  name?: string
  /** The form's part that holds the file; "file" unless given. */
  part?: string
  /** The form's other parts; who sends it, unless given. */
  fields?: Record<string, string>
  /** Adds to the usual query, or replaces values of it. */
  query?: Query
  headers?: Record<string, string>
  /** Carries the micro-services' token. */
  hasBearer?: boolean
  /** Told in place of the server's own words where it refuses the file. */
  refusalText?: string
  /** Tells a refusal in the form's own way. */
  tellRefusal?: Asked['tellRefusal']
  /** Told where it refuses without a word. */
  fallback?: string
}

/** An upload's reply is a text: "success" or what is wrong, "||", the name, "||", unused, "||", the address. */
const uploaded = map(text, reply => {
  const [status = '', name = '', , address = ''] = reply.trim().split('||')
  const isSuccess = status.toLowerCase() === 'success'
  return { isStored: isSuccess && !!name, reason: isSuccess ? '' : status, name, address }
})

export const extensionOf = (file: File) => file.name.split('.').pop()!

/** Stores a file that the user attaches. */
export async function uploadImgPdfFile(file: File, upload: Upload): Promise<Uploaded> {
  const {
    folder,
    base = '_file_upload_path',
    name: sentName = `${getCompanyCode()}_${getEmployeeCode()}_${Date.now()}.${extensionOf(file)}`,
    part = 'file',
    fields = { EmpCode: getEmployeeCode(), CompanyCode: getCompanyCode(), AuthToken: user?.authToken ?? '' },
    headers,
    refusalText,
    tellRefusal,
    fallback,
  } = upload
  const body = new FormData()
  body.append(part, file, sentName)
  for (const [field, value] of Object.entries(fields)) body.append(field, value)
  const query = {
    ModuleName: folder,
    IsOriginalFileName: 'False',
    DocumentOf: '',
    Type: 'Document',
    ...upload.query,
  }
  const refusal = map(uploaded, ({ isStored, reason }) => (isStored ? undefined : (refusalText ?? reason)))
  const send = otherService(base, upload.hasBearer ? 'setMicroServiceHeaderFormData' : undefined, refusal)
  const { name, address } = await send('', { query, body, headers, reply: 'text' }, uploaded, {
    fallback,
    tellRefusal,
    // Nothing refers to the copy of a first try.
    ...harmless,
  })
  return { name, address }
}
