import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { getTokenClaims, user } from '#base/user'
import { apisController } from '#server/addresses'
import { count, list, map, named, number, type Read, record, rowsWith, text, yes } from '#server/read'
import { needed } from '#server/reason'
import { microService } from '#server/servers'
import { fieldConfig } from './form/fields'

/** Who asks the micro-services. */
export const asker = () => ({
  SignUpId: user?.signUpID ?? '',
  subscriptionName: getTokenClaims('SubscriptionName'),
  employeeCode: getEmployeeCode(),
})

/** Who asks the core web service. */
export const coreAsker = () => ({
  MyTeam: 'N',
  MyTeamCode: null,
  Token: user?.authToken ?? '',
  TokenValue: getCompanyCode(),
})

/** Its code is the route of its page. */
const tab = record({ tabId: count, tabName: text, tabCode: text, role: text })
export type ProfileTab = Read<typeof tab>

/** A label and a value that nobody changes here. */
export const attributeRows = rowsWith(
  'attributeTypeDescription',
  record({ attributeTypeDescription: text, attributeTypeUnitDescription: text }),
)
export type AttributeRow = Read<typeof attributeRows>[number]

export interface ProfileSection {
  sectionId: number
  tabId: number
  code: string
  name: string
}

const configuration = map(
  record({
    tabdetails: list(tab),
    viewProfile: yes,
    fieldConfigDetails: value => ({
      entries: rowsWith('fieldCode', fieldConfig)(value),
      attributes: attributeRows(value),
    }),
  }),
  ({ tabdetails, viewProfile, fieldConfigDetails: { entries, attributes } }) => ({
    tabs: tabdetails,
    viewProfile,
    role: tabdetails.findLast(({ role }) => role)?.role ?? '',
    fields: entries.filter(({ control }) => control !== 'sec'),
    sections: entries
      .filter(({ control, viewFlag }) => control === 'sec' && viewFlag)
      .map(({ sectionId, tabId, fieldCode, fieldName }): ProfileSection => {
        return { sectionId, tabId, code: fieldCode, name: fieldName }
      }),
    attributes,
  }),
)
export type ProfileConfiguration = Read<typeof configuration>

const askForConfiguration = (question: object) =>
  microService.post(
    'getEDFieldConfig',
    { ...asker(), combinationID: '0', myTeam: 'N', ...question },
    configuration,
    needed,
  )

/** The fields of one section. */
export const getEDFieldConfig = (tabId: string | number, sectionId: number) =>
  askForConfiguration({ tabId, sectionId, role: '', countryId: '47' })

/** The sections and fields of a whole tab; without a tab, the employee's tabs. */
export const getTabConfig = (tabId: string | number | null) =>
  askForConfiguration({ tabId, sectionID: null, role: null })

const approverRow = record({
  sectionid: text,
  approverlevel: text,
  approvalTypeid: number,
  sectionApproverTypeID: number,
  combinationID: count,
  approverEmpcode: text,
  firstName: text,
  lastName: text,
  employeePhoto: named(['employeePhoto', 'imgUrl'], text),
  /** Both are enciphered. */
  officialEmail: text,
  mobileNo: text,
})
export type ApproverRow = Read<typeof approverRow>

/** What a page adds to its question for the approvers; the pages spell it differently. */
export type ApproverQuery = () => Record<string, string>

export const ofEmployee: ApproverQuery = () => ({ employeeCode: getEmployeeCode(), myTeam: 'N' })

/** The approvers of all sections of a tab. */
export const getEDApprovers = (tabId: string | number, query?: ApproverQuery) =>
  microService.get('getEDApprovers', { tabId, moduleCode: 'ED', ...query?.() }, list(approverRow), needed)

export const bioDataAddress = () =>
  apisController.address('_mService', 'getEmployeeBioData', { employeeCode: getEmployeeCode() })
