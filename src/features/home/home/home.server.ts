import { getEmployeeCode } from '#base/identity'
import { first, number, optional, record, reply, text, yes } from '#server/read'
import { microService, orNone } from '#server/servers'

/** A refusal is an answer too: it stands for "no". */
const orRefused = { quiet: true, anyCode: true } as const

/** Whether the digital identity card is on for the company: 1. */
export const getKelvoConfiguration = () =>
  microService.get('getKelvoConfiguration', undefined, reply(record({ configMode: number })), orRefused)

export const getKelvoIdAcknowledgement = () =>
  microService.get(
    'getKelvoIdAcknowledgement',
    undefined,
    reply(optional(record({ hasAcknowledged: yes }))),
    orRefused,
  )

/** Whether the employee has agreed to the family declaration (0: not), and what to tell who has not. */
export const getDeclarationPopupDetails = () =>
  microService.get(
    'declarationPopUpDetails',
    { EmployeeCode: getEmployeeCode(), TransType: 'FamilyDeclarationCheck' },
    record({ content: first(record({ isAgree: number, note: text })) }),
    orNone,
  )
