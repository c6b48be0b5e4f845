import { encryptPassword } from '#server/crypto'
import { list, map, type Read, record, reply, text, yes } from '#server/read'
import { microService, orNone, otherService } from '#server/servers'

const survey = record({
  surveyName: text,
  surveyPath: text,
  /** The action that it comes before. */
  actionSource: text,
  isMandatory: yes,
})
export type Survey = Read<typeof survey>

export const getPendingSurveys = () =>
  microService.get('getPendingSurveyList', undefined, list(survey), orNone)

const triggered = map(reply(list(survey)), ({ code, data }) => (code === 1 ? data : []))

/** The surveys that actions trigger; none of these waits long. It is asked before the login too, so it carries no token. */
export function getTriggerBaseSurvey(secret: string) {
  const { password: input, syncValue: syncVal } = encryptPassword(secret)
  return otherService('_mService')('getTriggerBaseSurvey', { body: { input, syncVal } }, triggered, {
    quiet: true,
    timeout: 3000,
  })
}
