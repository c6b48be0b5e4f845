import { drawFrame } from './frame/app'
import { startPages } from './frame/pages'
import { readLanguage } from './frame/translate'
import { setProductionServer } from './session/settings'
import { remembered } from './session/store'
import { resetAppTheme } from './session/theme'

/** Starts the app in an element of the page. */
export function start(root: HTMLElement) {
  readLanguage()
  setProductionServer(remembered('SelvaneRememberBLCompanyCode').toUpperCase())
  resetAppTheme()
  drawFrame(root)
  return startPages()
}

const root = document.getElementById('app')
if (root) start(root)
