import { view } from '#frame/slot'
import { getEmployeeCode } from '#session/identity'
import { ConfiguredTab } from '../../openTab'
import { SectionPage, type SectionViews } from '../../sectionPage'

declare global {
  interface Pages {
    skillsAndQualifications: SkillsPage
  }
}

export default class SkillsPage extends SectionPage {
  protected readonly tab = new ConfiguredTab(this, 'skills_qua', () => ({
    EmployeeCode: getEmployeeCode(),
    MyTeam: 'N',
  }))

  protected readonly views: SectionViews = {
    other: options =>
      view('sectionForm', { ...options, kind: { rows: { mayDelete: true, addPopup: 'skillDetailsPopup' } } }),
  }
}
