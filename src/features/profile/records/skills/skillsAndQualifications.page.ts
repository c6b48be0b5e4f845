/*
 * Shows the sections of the 'skills_qua' tab, each as the same kind of form, with a further view
 * under the one for languages. SectionPage picks a view by section code and falls back to other,
 * the only one given here.
 */
import { getEmployeeCode } from '#base/identity'
import { view } from '#frame/slot'
import { html, nothing } from '#frame/view'
import { chequeRule } from '../../form/bankRules'
import { isSame } from '../../form/fields'
import type { SectionKind } from '../../form/sectionForm.view'
import { ConfiguredTab } from '../../openTab'
import type { ProfileSection } from '../../profile.server'
import { SectionPage, type SectionViews } from '../../sectionPage'
import { skillMaster, yearRule } from './masters'
import { saveSkill } from './skills.server'

const skillsQualification: SectionKind = {
  rows: { mayDelete: true, addPopup: 'skillDetailsPopup' },
  storesIds: true,
  namesEmployee: true,
  masterOf: skillMaster,
  rules: [chequeRule, yearRule],
  // The id wins over the text: skillsetid 12 with skillset 'Welding' is passed on as skillset 12.
  valuesOf: values => ({ ...values, skillset: values.skillsetid || values.skillset || '' }),
  save: saveSkill,
}

/**
 * Either sign is enough, the fixed section id or the code as isSame compares it.
 */
const isOfLanguages = ({ sectionId, code }: ProfileSection) =>
  sectionId === 821 || isSame(code, 'rajbhashalanguage')

export default class SkillsPage extends SectionPage {
  protected readonly tab = new ConfiguredTab(this, 'skills_qua', () => ({
    EmployeeCode: getEmployeeCode(),
    MyTeam: 'N',
  }))

  protected readonly views: SectionViews = {
    other: options => html`
      ${view('sectionForm', { ...options, kind: skillsQualification })}
      ${isOfLanguages(options.section) ? view('additionalLanguage') : nothing}`,
  }
}
