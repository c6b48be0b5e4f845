import { coreService, microService } from '#server/servers'
import { getCompanyCode } from '#session/identity'
import { onceALogin } from '#session/once'
import { user } from '#session/user'

const sender = () => ({ Token: user?.authToken ?? '', TokenValue: getCompanyCode() })

export interface CocDocument {
  /** Its title. */
  Description?: string
  /** Its file name. */
  UploadedDocument: string
  /** "Y" where it may be saved, or looked at. */
  IsDownload: string
  IsPreview: string
}

export interface Declaration {
  configAndDesc: {
    /** The code itself, as formatted text. */
    Description?: string
    Question?: string
    /** "true": whoever answers with yes names the family members. */
    FamilyMember?: string
  }
  downloadFiles: CocDocument[]
}

export const getDafaultData = () =>
  coreService.post<Declaration>(
    'getDafaultData',
    { ...sender(), TokenValue: getCompanyCode().toLowerCase() },
    { quiet: true },
  )

/** Where a document can be read for a while. */
export const getCodeOfConductDownload = (fileName: string) =>
  coreService.post<{ sasurl?: string }>(
    'getCodeOfConductDownload',
    { ...sender(), fileName },
    { anyCode: true },
  )

export interface FamilyMember {
  empCode: string
  empName: string
  empRelation: string
}

export interface Acceptance {
  Answer: 'yes' | 'no'
  FamilyMembers: FamilyMember[]
}

export const acceptCodeOfConduct = (acceptance: Acceptance) =>
  coreService.post('acceptCodeOfConduct', { ...sender(), ...acceptance }, { anyCode: true })

/** Every employee, as "code - name". */
export const getCocEmpList = onceALogin(
  async () => (await microService.get<string[]>('getCocEmpList', undefined, { quiet: true })).data,
)
