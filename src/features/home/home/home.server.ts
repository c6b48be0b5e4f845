import { microService } from '#server/servers'
import { getEmployeeCode } from '#session/identity'

const quiet = { quiet: true } as const

/** A refusal is an answer too: it stands for "no". */
const orRefused = { quiet: true, anyCode: true } as const

/** Whether the digital identity card is on for the company: 1. */
export const getKelvoConfiguration = () =>
  microService.get<{ configMode?: number } | null>('getKelvoConfiguration', undefined, orRefused)

export const getKelvoIdAcknowledgement = () =>
  microService.get<{ hasAcknowledged?: boolean } | null>('getKelvoIdAcknowledgement', undefined, orRefused)

export interface PromotionOptOut {
  promotionExercise?: { canOptOut?: boolean; transactionId?: number }
}

export const getPromotionOptOutData = () =>
  microService.get<PromotionOptOut | null>('getPromotionOptOutData', undefined, quiet)

/** Whether the employee has agreed to the family declaration (0: not), and what to tell who has not. */
export const getDeclarationPopupDetails = () =>
  microService.get<{ content?: { isAgree: number; note: string }[] } | null>(
    'declarationPopUpDetails',
    { EmployeeCode: getEmployeeCode(), TransType: 'FamilyDeclarationCheck' },
    quiet,
  )
