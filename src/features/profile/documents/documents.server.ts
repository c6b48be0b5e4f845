import { getEmployeeCode } from '#base/identity'
import { user } from '#base/user'
import { inside, list, map, type Read, record, text } from '#server/read'
import { coreService, microService, orNone } from '#server/servers'

const keptDocument = record({
  type: text,
  uploadedOn: text,
  name: text,
  description: text,
  /** The names of its files, with commas between them. */
  fileName: text,
  /** Where it is read, for a while. */
  downloadFileName: text,
  isActionable: map(text, word => word.toLowerCase() === 'true'),
})
export type KeptDocument = Read<typeof keptDocument>

export const getDocumentsDetails = (Role: string) =>
  microService.get(
    'getDocumentDetailsMservice',
    {
      TransType: 'GetDocumentsDetails',
      Role,
      EdDocViewRole: 'Employee',
      MyTeam: 'N',
      DocumentSearch: '',
      DocumentType: '',
      EmployeeCode: getEmployeeCode(),
    },
    list(keptDocument),
    orNone,
  )

/** Goes on only where the file may be downloaded, and gives a new link to it. */
export const getSasURL = (name: string) =>
  coreService.post(
    'getPics',
    { Token: user?.authToken ?? '', TokenValue: user?.company_name ?? '', filename: name.toLowerCase() },
    inside('Message', text),
  )
