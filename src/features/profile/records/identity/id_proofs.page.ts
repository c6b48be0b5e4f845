import { view } from '#frame/slot'
import { ConfiguredTab } from '../../openTab'
import { ofEmployee } from '../../profile.server'
import { SectionPage, type SectionViews } from '../../sectionPage'

declare global {
  interface Pages {
    id_proofs: IdProofsPage
  }
}

export default class IdProofsPage extends SectionPage {
  protected readonly tab = new ConfiguredTab(this, 'id_proofs', ofEmployee)

  protected readonly views: SectionViews = {
    VisaDetails: options =>
      view('sectionForm', { ...options, kind: { rows: { mayDelete: true, addPopup: 'skillDetailsPopup' } } }),
    OrgDetails: options => view('attributeSection', options),
    other: options => view('sectionForm', { ...options, kind: {} }),
  }
}
