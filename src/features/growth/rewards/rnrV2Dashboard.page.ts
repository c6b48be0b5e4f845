/*
 * Builds the start page of recognition from two separate requests: the configuration brings the
 * tiles and the giving card, the roles bring the award duties. The winners need neither and show
 * at once. As each part goes by its own request, roles that fail leave the others usable.
 */
import { openAwardDashboard } from '#features/growth/awards/awardInHand'
import { awardRoles } from '#features/growth/awards/roles'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { html, nothing, t, View } from '#frame/view'
import { actionRow } from '#ui/actionRow'
import { icon } from '#ui/icon'
import { section } from '#ui/section'
import { coming, Fetched, failedLine } from '#ui/states'
import { dashboardConfiguration, giveBadgeTitle, type RewardsConfiguration } from './configuration'
import { showAllocateBadge } from './events'
import { showEomList } from './tiles'

/**
 * Each row has the role flag that reveals it, the source for openAwardDashboard, then picture,
 * title and detail. The rows show in this order, and `as const` keeps the flags literal, so that
 * they can index the roles.
 */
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
          ${actionRow(icon('star'), 'Star of the branch', "Each month's stars", showEomList)}
          ${actionRow(icon('trophy'), 'All awards', 'Awards, their cycles and nominees', () => navigate('rnrAllAward'))}
          ${actionRow(icon('people'), 'Wall of fame', 'Who has won', () => navigate('rnrAwardWinners'))}
          ${actionRow(icon('patch-check'), 'Medallions', 'Your collection', () => navigate('medallion'))}
        </div>`,
      )}
    </main>`
  }

  /**
   * gemsFlow changes the button's label and its action together, so both must go by the same flag.
   */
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

  /**
   * Keeps the rows whose flag is set: a user with isNominator and isHR but not isApprover gets
   * Nomination and HR.
   */
  private awardDuties() {
    const own = duties.filter(([role]) => this.roles.value?.[role])
    // Without duties, loading shows `coming` and a loaded answer leaves the section out. An error
    // goes on to the section, whose failed line then stands above an empty list.
    if (!own.length && !this.roles.error) return this.roles.isLoading ? coming : nothing
    return section(
      { title: t('Award dashboard') },
      html`${failedLine(this.roles, t('Your award roles did not load'))}
        <div class="list-group">
          ${own.map(([, source, picture, title, detail]) => actionRow(picture, title, detail, () => openAwardDashboard(source)))}
        </div>`,
    )
  }
}
