import { sessionVars } from '#base/vars'
import { change } from '#server/change'
import { text } from '#server/read'
import { harmless, microService, type Request } from '#server/servers'

export const cdsPageSize = 10

export const inYear = () => ({ AssessmentYearId: sessionVars.cdsAssessmentYearId })

export const pageOf = (PageIndex: number) => ({ PageSize: cdsPageSize, PageIndex })

/** Asks for something of the chosen year, for a screen that shows a failure itself. */
export const readOfYear: Request<object> = (key, query, reader, asked = {}) =>
  microService.get(key, { ...inYear(), ...query }, reader, {
    quiet: true,
    fallback: 'Error while fetching data',
    ...asked,
  })

export const submitFailed = 'Error while submitting data'

/** Sends a change that sets something, and says that it was accepted. */
export const submitAppraisal = (key: string, body: object, words: Parameters<typeof change>[2] = {}) =>
  change(key, body, {
    done: 'Data submitted successfully',
    stays: 3000,
    fallback: submitFailed,
    ...harmless,
    ...words,
  })

/** How most changes name the year. */
export const ofYear = () => ({ assessmentYearId: sessionVars.cdsAssessmentYearId })

/** The fields of a row that say whose role it is. */
export const holder = { employeeName: text, employeeCode: text, employeePhoto: text }
