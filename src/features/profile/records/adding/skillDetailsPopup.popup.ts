import { t } from '#base/translate'
import { missing, notValid } from '../../form/faults'
import { typeOf } from '../../form/fields'
import type { FormKind } from '../../form/profileForm'
import { newRecordMaster } from '../skills/masters'
import { AddRecord } from './addRecord'

declare global {
  interface Popups {
    skillDetailsPopup: SkillDetailsPopup
  }
}

/** Adds a skill, a qualification, a language or a visa. */
export default class SkillDetailsPopup extends AddRecord {
  protected readonly kind: FormKind = {
    namesEmployee: false,
    masterOf: newRecordMaster,
    wording: {
      missing,
      // The shape of a text isn't checked here; only what can't be sent is refused.
      wrong: (field, answers) =>
        typeOf(field) === 'date' || answers.value(field.fieldCode).includes('|') ? notValid(field) : '',
    },
  }

  protected override get heading() {
    return `${t('Add')} ${this.options.section.code}`
  }
}
