import { openAwardDashboard } from '#features/growth/awards/awardInHand'
import { awardRoles } from '#features/growth/awards/roles'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, type TemplateResult, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { section } from '#ui/section'
import { coming, Fetched, failedLine } from '#ui/states'
import { dashboardConfiguration, giveBadgeTitle, type RewardsConfiguration } from './configuration'
import { showAllocateBadge } from './events'
import { showEomList } from './tiles'

declare global {
  interface Pages {
    rnrV2Dashboard: RnrV2Dashboard
  }
}

const way = (picture: TemplateResult, title: string, detail: string, open: () => unknown) => html`
  <button class="list-group-item list-group-item-action" type="button" @click=${open}>
    <span class="icon">${picture}</span>
    <span><b>${t(title)}</b><small>${t(detail)}</small></span>
    <i class="bi bi-chevron-right"></i>
  </button>`

const duties = [
  ['isNominator', 'nominate', icon('person-plus'), 'Nomination', 'Put a colleague or a team forward'],
  ['isApprover', 'approval', icon('check2-square'), 'Approval', 'Vote on nominations'],
  ['isHR', 'hr', icon('megaphone'), 'HR', 'Finalise and publish the winners'],
] as const

/** The start of rewards and recognition. */
export default class RnrV2Dashboard extends View {
  private configuration = new Fetched(this, dashboardConfiguration)
  private roles = new Fetched(this, awardRoles)

  override render() {
    return html`<main class="app-main">
      ${this.configuration.show(configuration => html`${view('rnrNavigationView')} ${this.giving(configuration)}`)}
      ${this.awardDuties()}
      ${section(
        { title: t('Winners') },
        html`<div class="list-group">
          ${way(icon('star'), 'Star of the branch', 'Each month’s stars', showEomList)}
          ${way(icon('trophy'), 'All awards', 'Awards, their cycles and nominees', () => navigate('rnrAllAward'))}
          ${way(icon('people'), 'Wall of fame', 'Who has won', () => navigate('rnrAwardWinners'))}
          ${way(icon('patch-check'), 'Medallions', 'Your collection', () => navigate('medallion'))}
        </div>`,
      )}
    </main>`
  }

  private giving(configuration: RewardsConfiguration) {
    const { gemsFlow } = configuration.menuOptionFlag
    return html`<section class="card">
      <div class="card-body d-grid gap-3">
        <div>
          <h2>${t('Who made a difference?')}</h2>
          <small>${t('Thank a colleague for good work, for everybody to see.')}</small>
        </div>
        <button class="btn btn-primary" @click=${gemsFlow ? () => showPopup('rnrAllocateGemPopup') : showAllocateBadge}>
          <i class="bi bi-award"></i>${gemsFlow ? t('Give a gem') : giveBadgeTitle(configuration)}
        </button>
      </div>
    </section>`
  }

  private awardDuties() {
    const own = duties.filter(([role]) => this.roles.value?.[role])
    if (!own.length && !this.roles.error) return this.roles.isLoading ? coming : nothing
    return section(
      { title: t('Award dashboard') },
      html`${failedLine(this.roles, t('Your award roles did not load.'))}
        <div class="list-group">
          ${own.map(([, source, picture, title, detail]) => way(picture, title, detail, () => openAwardDashboard(source)))}
        </div>`,
    )
  }
}
