import { formWith } from '#server/formWith'
import { coreReply, count, first, list, map, named, type Read, record, rowsWith, text } from '#server/read'
import { needed } from '#server/reason'
import { coreService, harmless, orNone } from '#server/servers'
import { fieldConfig, type ProfileValues, profileRecord } from '../../form/fields'
import { keyValueOf } from '../../form/keyValue'
import { coreAsker } from '../../profile.server'

const section = record({
  SectionID: count,
  /** A section without a code is known by its name: "Personal details" is PersonalDetails. */
  SectionCode: named(
    ['SectionCode', 'SectionName'],
    map(text, code => code.replace(/\s/g, '').toLowerCase()),
  ),
  SectionName: text,
})

const configuration = record({
  sections: named('Table2', list(section)),
  fields: named('Table3', rowsWith('fieldCode', fieldConfig)),
})
export type CoreConfiguration = Read<typeof configuration>

export const getFieldConfigurationAndTabDetails = () =>
  coreService.post(
    'getFieldConfigurationAndTabDetails',
    { Approver_CombinationId: '0', CombinationID: '0', ...coreAsker() },
    configuration,
    orNone,
  )

const approver = record({
  sectionId: named('SectionID', count),
  name: named('Name', text),
  level: named('Approverlevel', text),
  code: named('ApprovalEmployeeCode', text),
})

/** Gives the approvers of any section. */
export const getEDApproverListDetails = () =>
  coreService.post(
    'getEDApproverListDetails',
    coreAsker(),
    map(record({ Table1: list(approver) }), ({ Table1 }) => {
      return (section: number) => Table1.filter(({ sectionId }) => sectionId === section)
    }),
    orNone,
  )

/** The employee's picture and e-mail address. */
export const getEdProfileDetails = () =>
  coreService.post(
    'getEdProfileDetails',
    coreAsker(),
    record({ photo: named('Table1', text), email: named('Table3', text) }),
    orNone,
  )

/** The record in one of the reply's tables. */
export const getAboutMasterDetails = (table: string) =>
  coreService.post(
    'getAboutMasterDetails',
    { CombinationId: '0', Combinationid: '0', ...coreAsker() },
    map(record({ stored: named(table, first(profileRecord)) }), ({ stored }) => stored ?? profileRecord({})),
    needed,
  )

/** `flag` names the value of the reply that tells whether the change waits for an approver. */
export const saveAboutMe = (SectionID: number, values: ProfileValues, flag: string) =>
  coreService.post(
    'saveAboutMe',
    { SectionID, KeyValue: keyValueOf(values), ...coreAsker() },
    map(coreReply({ Table2: first(record({ waits: named(flag, text) })) }), ({ Code, Message, Table2 }) => ({
      isSaved: Code === 1,
      isApplied: /^(no)?$/i.test(Table2?.waits ?? ''),
      message: Message,
    })),
    { anyCode: true },
  )

/** `Table4` is the address of a picture that is in place at once. */
export function uploadImage(file: File) {
  const { Token, TokenValue } = coreAsker()
  const form = formWith({ UploadedFile: file, Token, TokenValue })
  return coreService.post('uploadProfileImage', form, coreReply({ Table4: text }), {
    quiet: true,
    anyCode: true,
    ...harmless,
  })
}
