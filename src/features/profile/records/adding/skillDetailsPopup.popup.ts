import { t } from '#base/translate'
import { missing, notValid } from '../../form/faults'
import { fieldType } from '../../form/fields'
import type { FormKind } from '../../form/profileForm'
import { newRecordMaster } from '../skills/masters'
import { AddRecord } from './addRecord'

/** Adds a skill, a qualification, a language or a visa. */
export default class SkillDetailsPopup extends AddRecord {
  protected readonly kind: FormKind = {
    namesEmployee: false,
    masterOf: newRecordMaster,
    wording: {
      missing,
      // Only this is refused: half a date, a text with "|", and a whole number with a point.
      wrong(field, answers) {
        const value = answers.value(field.fieldCode)
        const { isNumeric, pattern } = answers.validation(field)
        const hasPoint = isNumeric && /[.,]/.test(value) && !pattern?.test(value)
        return fieldType(field) === 'date' || value.includes('|') || hasPoint ? notValid(field) : ''
      },
    },
  }

  protected override get heading() {
    return t('Add {name}', { name: t(this.options.section.code) })
  }
}
