/*
 * Asks the server for skill sets and language details, and saves a changed skill.
 */
import { getEmployeeCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { asIs, type Id, map, reply, whole } from '#server/read'
import { microService, orNone } from '#server/servers'
import { masterItems } from '../../form/masters'
import { type ProfileChange, sectionOutcome, setAboutMe } from '../../form/section.server'
import { attributeRows } from '../../profile.server'

/**
 * Takes the id of the chosen technology, on which the list of skill sets depends.
 */
export const getSkillSets = (DependentID: Id) =>
  microService.get(
    'getDropDownMaster',
    { MasterType: 'SkillSet', DependentID, EmployeeCode: getEmployeeCode() },
    masterItems(),
    orNone,
  )

export const getAdditonalLanguage = () =>
  microService.get('getAdditionalLanguage', { employeeCode: getEmployeeCode() }, attributeRows, orNone)

/** The server's own words tell what became of the change. */
const toldOutcome = map(reply(asIs), ({ message, data }) => {
  // An answer without data is judged as code 1. The server's message is shown only for a saved
  // change and if it isn't empty; otherwise the usual wording stands.
  const usual = sectionOutcome(data ?? { code: 1 })
  return {
    isSaved: usual.isSaved,
    title: textMessages.messageTitle.ohSnapTitle,
    message: (usual.isSaved && message) || usual.message,
  }
})

export const saveSkill = (change: ProfileChange) => setAboutMe(change, whole(toldOutcome))
