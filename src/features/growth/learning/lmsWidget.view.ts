/*
 * Shows three course counts on the home page, with a button that launches learning. The loader
 * first asks for the server's addresses and fetches the figures only if that succeeds. `render`
 * then tells three cases apart: `false` for no server, no value while loading, and everything
 * else, which `stats.show` handles.
 */
import { html, nothing, t, View } from '#frame/view'
import { facts } from '#ui/facts'
import { section } from '#ui/section'
import { coming, Fetched } from '#ui/states'
import { launchKelvoLearnApp } from './launchLearning'
import { fetchDashboardStats, getLmsServerUrls } from './learning.server'

/** How the user's learning stands; no sign of it where the company has no learning server. */
export default class LmsWidget extends View {
  private stats = new Fetched(this, async () => {
    // A rejection for whatever reason becomes `false` here, while a failure of the figures
    // themselves is passed on to `Fetched`.
    const hasServer = await getLmsServerUrls().then(
      () => true,
      () => false,
    )
    return hasServer && fetchDashboardStats()
  })

  override render() {
    const { value, isLoading } = this.stats
    if (!value && isLoading) return coming
    if (value === false) return nothing
    return section(
      {
        title: t('Learning'),
        all: { label: t('Open'), onClick: launchKelvoLearnApp },
      },
      this.stats.show(stats =>
        stats
          ? html`
              <section class="card card-body">
                ${facts(
                  {
                    Completed: stats.completed,
                    'In progress': stats.inProgress,
                    'Not started': stats.notStarted,
                  },
                  { missing: '–' },
                )}
              </section>`
          : html``,
      ),
    )
  }
}
