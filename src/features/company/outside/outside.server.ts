import { microService } from '#server/servers'

export interface Survey {
  surveyName: string
  surveyPath: string
  /** The action that it comes before. */
  actionSource: string
  isMandatory: boolean
}

export const getPendingSurveys = () =>
  microService.get<Survey[]>('getPendingSurveyList', undefined, { quiet: true })
