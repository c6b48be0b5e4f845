import './headerBar'
import './iconNames'
import './largeText.css'
import { addScreens, type Screen } from './screens'
import './unfolded'
import './waiting'

export { updateHeader } from './pageHeader'
export { routes } from './routes'
export { changePlace } from './scrollPlace'

// What a login leads to. The build makes one file of all that this file imports: a slow line takes long for each of many.
addScreens(
  import.meta.glob<Screen>(
    [
      '../features/home/home/home.page.ts',
      '../features/home/home/waitingForYou.view.ts',
      '../features/time/punch/punch.view.ts',
    ],
    { eager: true, import: 'default' },
  ),
)
