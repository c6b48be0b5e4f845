import { getCompanyCode, loginFields } from '#base/identity'
import { onceALogin } from '#base/once'
import { coreReply, json, list, map, type Read, record, text, yes } from '#server/read'
import { needed } from '#server/reason'
import { coreService, harmless, microService } from '#server/servers'

const cocDocument = record({
  /** Its title. */
  Description: text,
  /** Its file name. */
  UploadedDocument: text,
  /** Whether it may be saved, or looked at. */
  IsDownload: yes,
  IsPreview: yes,
})
export type CocDocument = Read<typeof cocDocument>

const declaration = record({
  configAndDesc: record({
    /** The code itself, as formatted text. */
    Description: text,
    Question: text,
    /** Whoever answers with yes names the family members. */
    FamilyMember: yes,
  }),
  downloadFiles: json(list(cocDocument)),
})

export const getDafaultData = () =>
  coreService.post(
    'getDafaultData',
    { ...loginFields(), TokenValue: getCompanyCode().toLowerCase() },
    declaration,
    // The question needs nothing of the reply.
    { quiet: true, anyCode: true },
  )

/** Where a document can be read for a while. */
export const getCodeOfConductDownload = (fileName: string) =>
  coreService.post('getCodeOfConductDownload', { ...loginFields(), fileName }, coreReply({ sasurl: text }), {
    anyCode: true,
  })

export interface ConductFamilyMember {
  empCode: string
  empName: string
  empRelation: string
}

/** As the user chose them: what they are in the company isn't sent. */
export interface ChosenMember extends ConductFamilyMember {
  designation?: string
}

/** A name that was typed stands for the code, too. */
export const codeIn = ({ empCode, empName }: ConductFamilyMember) => (empCode === empName ? '' : empCode)

export interface Acceptance {
  Answer: 'yes' | 'no'
  FamilyMembers: ConductFamilyMember[]
}

const taken = map(coreReply({}), ({ Code, Message }) => ({ isSaved: Code === 1, message: Message }))

export const acceptCodeOfConduct = (acceptance: Acceptance) =>
  coreService.post('acceptCodeOfConduct', { ...loginFields(), ...acceptance }, taken, {
    anyCode: true,
    ...harmless,
  })

/** Every employee, as "code - name". */
export const getCocEmpList = onceALogin(() =>
  microService.get('getCocEmpList', undefined, list(text), needed),
)
