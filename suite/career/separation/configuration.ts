/*
 * Describes the separation forms of each company, along with its settings, notice period,
 * separation types and reasons. A form starts as lines of text in a small notation: filing holds
 * them by company code, forms derives the other forms by filtering and rewriting those lines, and
 * fieldsOf parses the result into field records. The rewriting compares text, so a change to a
 * line's label or marks can alter what the derived forms contain. Nothing here changes at run
 * time; what differs between companies hangs on the company's code.
 */
import type { FieldRecord, FormName } from '#features/career/separation/form/forms.server'
import type { Company } from '#suite/company'

/** A field in a line: its type, its name, "|", its label; then "*" mandatory, "=" read-only, "-" not shown. */
const lines = (text: string) =>
  text
    .trim()
    .split('\n')
    .map(line => line.trim())

/**
 * These pieces carry no "*" of their own, so that each company can add it and the revoke forms can
 * reuse them through fixed.
 */
const type = 'list SeparationType|Separation type'
const reason = 'list ReasonForResignation|Reason'
const resigned = 'date DateOfResignation|Date of resignation'
const period = 'text NoticePeriod|Notice period in days='
const served = 'text NoticeDaysToBeServed|Notice days to be served='
const recovered = 'text NoticeDaysToBeRecovered|Notice days to be recovered from pay='
const letter = 'letter LetterUploaded|Resignation letter'
/** The company's own stand there once the separation is accepted. */
const letters = `${letter}
    letter ConditionalAcceptanceLetter|Acceptance letter
    letter ExperienceLetter|Experience letter
    letter RelievingLetter|Relieving letter`

/** What each company asks of whoever files. */
const filing: Record<string, string[]> = {
  DEMO: lines(`
    sec SeparationDetails|Separation details
    ${type}*
    ${reason}*
    ${resigned}*
    ${period}
    date LastWorkingDay|Last working day*
    ${served}
    ${recovered}
    check RequestForWaivingOfNoticePeriod|Request to waive the notice period
    file WaiveOfAttachmentUpload|Letter asking for the waiver*
    text Comments|Comments
    file ResignationLetter|Signed letter
    ${letters}
    button Submit|Submit
    sec LoanSection|Loans
    sec TransactionDetails|Transactions`),
  NEXT: lines(`
    ${resigned}*
    date ActualLastWorkingDay|Actual last working day*
    ${period}
    ${served}
    ${recovered}
    ${type}*
    ${reason}*
    text Comments|Comments*
    ${letters}
    sec LoanSection|Loans-
    sec TransactionDetails|Transactions-`),
  AMBRA: lines(`
    ${type}*
    ${resigned}*
    date LastWorkingDay|Last working day*
    date DateOfSuperannuation|Date of superannuation=
    date IntendedLWD|Intended last working day*
    ${period}
    ${recovered}
    ${reason}*
    list SettlementMode|Settlement of dues*
    text NewEmployer|New employer*-
    file ResignationLetter|Signed letter*
    text Comments|Comments
    ${letters}`),
}

/**
 * Replaces the marks at the end with a single "=", so a mandatory line becomes read-only and no
 * longer mandatory: "text Comments|Comments*" turns into "text Comments|Comments=". A line that
 * already ends in "=" stays as it is.
 */
const fixed = (line: string) => `${line.replace(/[*=]+$/, '')}=`

/** The approvers see what was filed, and add their own. */
const review = (code: string) => [
  ...filing[code]!.filter(line => !/ResignationLetter|Superannuation/.test(line)).map(line =>
    /Comments|Intended/.test(line) ? fixed(line) : line,
  ),
  ...lines(`
    check Rehire|Eligible for rehire
    text Remarks|Remarks`),
  ...(code === 'DEMO' ? ['file ApprovalNote|Approval note', 'file HandoverPlan|Handover plan'] : []),
]

/** The resignation, as the forms of a revoke repeat it. */
const revoked = (code: string) => [
  fixed(resigned),
  `date ${relievingField(code)}|Last working day=`,
  recovered,
  'date RevokeDate|Revoke with effect from (empty: at once)',
]

const revokeReason = 'text RevokeReason|Reason for the revoke'

/** Whose separation somebody else files has not resigned. */
const forOthers: Record<string, string> = {
  [`${resigned}*`]: 'date DateOfResignation|Date of notice*',
  [letter]: 'letter LetterUploaded|Letter',
  'check RequestForWaivingOfNoticePeriod|Request to waive the notice period':
    'check RequestForWaivingOfNoticePeriod|Waive the notice period',
  'file WaiveOfAttachmentUpload|Letter asking for the waiver*':
    'file WaiveOfAttachmentUpload|Letter about the waiver',
}

const forms: Record<FormName, (code: string) => string[]> = {
  // A company code without an entry in filing yields undefined here, and fieldsOf would then fail
  // on it, so a new company needs its lines there first.
  Resignation: code => filing[code]!,
  // The lookup takes the whole line, marks included. A line that differs from its key in forOthers
  // by a single character keeps the employee's wording, without any error.
  Initiation: code => filing[code]!.map(line => forOthers[line] ?? line),
  Review: review,
  SelfRevoke: code => [
    ...revoked(code),
    `${revokeReason}*`,
    'file RevokeAttachment|Signed request*',
    'letter LetterUploaded|Revoke letter',
  ],
  HrRevoke: code => [fixed(type), ...revoked(code), `${revokeReason}*`, 'file RevokeAttachment|Attachment'],
  RevokeApproval: code => [
    ...revoked(code),
    fixed(revokeReason),
    'file RevokeLetter|Revoke letter=',
    letter,
    'text NextAssignment|Next assignment',
  ],
}

/**
 * The last working day has a different field name at NEXT. The sample resignations store their day
 * under this name too, so it must match the name in the filing lines.
 */
export const relievingField = (code: string) => (code === 'NEXT' ? 'ActualLastWorkingDay' : 'LastWorkingDay')

const options: Record<string, FieldRecord['options']> = {
  SettlementMode: [
    { id: '1', name: 'To the salary account' },
    { id: '2', name: 'By cheque' },
  ],
}

/** In no order of their own: `sepSequence` gives it. */
export const fieldsOf = ({ code }: Company, form: FormName) =>
  forms[form](code)
    .map((line, index) => {
      // The label is matched lazily, so the marks at the end fall into their own group: "text
      // NewEmployer|New employer*-" gives the label "New employer" and the marks "*-", hence
      // mandatory with fieldView 0. A line that doesn't fit the pattern matches null and throws
      // here. The sequence is taken from the line's position before the sort by name, so moving a
      // line in the text moves the field.
      const [, fieldType, name, label, marks] = line.match(/^(\w+) (\w+)\|(.+?)([*=-]*)$/)!
      return {
        name: name!,
        label: label!,
        fieldType: fieldType!,
        sepSequence: index + 1,
        fieldView: marks!.includes('-') ? 0 : 1,
        isMandatory: marks!.includes('*'),
        isReadOnly: marks!.includes('=') || null,
        options: options[name!] ?? null,
      }
    })
    .sort((one, other) => one.name.localeCompare(other.name))

export const isForm = (name: unknown): name is FormName => String(name) in forms

/**
 * Numbers and flags are kept as strings. A company leaves out a key that it has no value for, so a
 * reader must cope with a missing one.
 */
const settings: Record<string, Record<string, string | null>> = {
  DEMO: {
    MaxDOR: '30',
    MaxLWD: '120',
    DORBackDatedOnEmp: '7',
    DORBackDatedOnMgHr: '45',
    LWDDaysPriorToDOR_Quenta: '15',
    IsAllowLWDPriorToDOR_Quenta: '0',
    DORValidationOnWoH: '1',
    ESepDisclaimer: 'I resign of my own free will, and will hand over my work before I leave.',
  },
  NEXT: { MaxDOR: '0', MaxLWD: '45', DORBackDatedOnMgHr: '30', ESepDisclaimer: null },
  AMBRA: {
    MaxDOR: '15',
    MaxLWD: '180',
    DORBackDatedOnEmp: '0',
    DORBackDatedOnMgHr: '90',
    DORValidationOnWoH: '1',
    ESepDisclaimer: 'No disciplinary proceedings are pending against me.',
  },
}

/** The disclaimer is the employee's own word. */
export const settingsOf = ({ code }: Company, form?: FormName): Record<string, string | null> => ({
  ...settings[code],
  ...(form === 'Initiation' && { ESepDisclaimer: null }),
})

/**
 * DEMO, like any code not named here, gets 60 days.
 */
export const noticePeriodOf = ({ code }: Company) => ({ NEXT: 30, AMBRA: 90 })[code] ?? 60

const types = [
  {
    id: 1,
    name: 'Resignation',
    reasons: ['Better opportunity', 'Higher studies', 'Family reasons', 'Health'],
  },
  { id: 2, name: 'Retirement', reasons: ['Age of retirement', 'Voluntary retirement'] },
  {
    id: 3,
    name: 'Termination',
    reasons: ['Misconduct', 'End of contract'],
    isForOthers: true,
    isAllowLwd: 'true',
  },
  {
    id: 4,
    name: 'Absconding',
    reasons: ['Absent without notice'],
    isForOthers: true,
    isAllowLwd: 'true',
    isNotAllowFutureLwd: 'true',
  },
]

/**
 * NEXT offers resignation alone, whoever files. Elsewhere employees filing for themselves get
 * types 1 and 2, while those filing for somebody else get all four.
 */
export const typesOf = ({ code }: Company, isOwn: boolean) =>
  code === 'NEXT' ? types.slice(0, 1) : types.filter(({ isForOthers }) => !(isOwn && isForOthers))

/**
 * Takes the id as a number or as text from a query; a missing or unknown one gives undefined.
 */
export const typeOf = (id: unknown) => types.find(one => one.id === Number(id))

/**
 * The id is ten times the type plus the place in the list, so type 1 has 11 to 14 and type 3 has
 * 31 and 32. An eleventh reason would run into the next type's ids. An unknown type gives an empty
 * list.
 */
export const reasonsOf = (typeId: unknown) =>
  typeOf(typeId)?.reasons.map((name, index) => ({ id: Number(typeId) * 10 + index + 1, name })) ?? []
