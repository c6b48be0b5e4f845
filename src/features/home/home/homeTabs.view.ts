/*
 * Draws the chips that switch between home and two menu entries, or nothing where hasTabs() says
 * no. The marked chip is the entry whose route is sessionVars.currentPage, else home if the
 * address says so, else none. Choosing home just navigates, while an entry goes through launch()
 * with its trigger.
 */
import { sessionVars } from '#base/vars'
import { homeAddress, navigate } from '#frame/pages'
import { nothing, t, View } from '#frame/view'
import { chips } from '#ui/tabs'
import { entryLabel, entryOf, routeOf } from '../menu/entries'
import { launch } from '../menu/launch'
import { prepareMenu } from '../menu/prepareMenu'
import { hasTabs } from './hasTabs'

/** Leads between the home page, the social wall and the talent card. */
export default class HomeTabs extends View {
  override async init() {
    // The company has names of its own for them.
    await prepareMenu()
    // Nothing here watches what entryLabel reads, so the names reach the chips only through this
    // call.
    this.requestUpdate()
  }

  override render() {
    if (!hasTabs()) return nothing
    const isAtHome = location.hash.slice(1) === homeAddress()
    const others = (['showSocialWall', 'showTalentProfile'] as const).map(entryOf)
    return chips({
      label: t('Home screens'),
      value:
        others.find(entry => routeOf(entry) === sessionVars.currentPage)?.trigger ??
        (isAtHome ? ('home' as const) : undefined),
      choices: [
        { value: 'home' as const, label: t('Home') },
        ...others.map(entry => ({ value: entry.trigger, label: entryLabel(entry) })),
      ],
      onChange: tab => (tab === 'home' ? navigate(homeAddress()) : launch(tab)),
    })
  }
}
