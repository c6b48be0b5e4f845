import type { FormName, SubmitKey } from './forms.server'

/** What differs among the forms of a separation. */
export interface SeparationKind {
  /** The record of the details that fills it. */
  record: 'fieldData' | 'revoke'
  /** Cancel and Submit while there is no record, or whatever the record is; or Reject and Accept. */
  buttons: 'whileNew' | 'always' | 'decision'
  submitKey: SubmitKey
  /** How the server is asked about its dates; without this any date may be entered. */
  dateCheck?: { sendsEmpty?: boolean; isChanged?: false }
  /** The setting that says how far its date of resignation may lie back. */
  backDating: 'DORBackDatedOnEmp' | 'DORBackDatedOnMgHr'
  /** The employee's rules of notice or the approver's. A revoke has none, and recovers no days. */
  notice?: 'filing' | 'review'
  /** It takes a resignation back: there must be one, and the server is asked whether its last working day still allows it. */
  takesBack?: boolean
  /** Another file takes the attached one's place, and the stored one isn't read again. */
  replacesFile?: boolean
  /** Its texts let in only what a remark may hold. */
  holdsTexts?: boolean
  /** Where the reply tells of success, unless in its `message`. */
  successIn?: 'msg'
}

const filing = {
  record: 'fieldData',
  buttons: 'whileNew',
  submitKey: 'submitESeparation',
  notice: 'filing',
} as const

const revoking = { dateCheck: { sendsEmpty: true }, takesBack: true } as const

export const kinds: Record<FormName, SeparationKind> = {
  Resignation: { ...filing, dateCheck: {}, backDating: 'DORBackDatedOnEmp' },
  Initiation: { ...filing, dateCheck: {}, backDating: 'DORBackDatedOnMgHr' },
  Review: {
    record: 'fieldData',
    buttons: 'decision',
    submitKey: 'reviewESeparation',
    dateCheck: { isChanged: false },
    backDating: 'DORBackDatedOnMgHr',
    notice: 'review',
  },
  SelfRevoke: {
    ...revoking,
    record: 'revoke',
    buttons: 'whileNew',
    submitKey: 'submitSelfRevoke',
    backDating: 'DORBackDatedOnEmp',
  },
  HrRevoke: {
    ...revoking,
    record: 'fieldData',
    buttons: 'always',
    submitKey: 'submitHrRevoke',
    backDating: 'DORBackDatedOnMgHr',
    replacesFile: true,
    successIn: 'msg',
  },
  RevokeApproval: {
    record: 'fieldData',
    buttons: 'decision',
    submitKey: 'reviewESeparationRevoke',
    backDating: 'DORBackDatedOnMgHr',
    holdsTexts: true,
  },
}
