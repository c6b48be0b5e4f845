import { settings } from '#session/settings'
import { user } from '#session/user'
import { sessionVars } from '#session/vars'
import { header } from './header'
import { type HeaderCode, headers } from './headers'
import { textMessages } from './texts'
import { t } from './translate'

declare global {
  /** What the learning pages know of the learner; each declares its own fields. */
  interface LearningState {
    isSocTrainer?: boolean
  }
  interface SessionVars {
    /** The employee menu's entry of the HR handbook. */
    hrHandBook: { screenCode: string; screenDescription?: string }
    /** The ticket module's name, set by whatever opens it. */
    Helpdeskname: string
    /** The part of the award dashboard on show. */
    rnrCurrentView: string
    lms: LearningState
    isInvTaxRegimePopupShown: boolean
  }
}

const withoutBack = ['home', 'landingPage', 'pensionerDashboardLayout', 'userLogin', 'forgotPassword']

/** Titles that depend on what led to the page. */
const computed: Record<string, () => string | undefined> = {
  rnrAwardDashboard: () =>
    ({ nominate: 'Nomination', approve: 'Approval', hr: 'HR' })[sessionVars.rnrCurrentView ?? ''],
  SOCEvaluationLayout: () =>
    textMessages.messages[sessionVars.lms?.isSocTrainer ? 'socList' : 'traineeSOCList'],
  questionerLayout: () => sessionVars.selectedQuestionerConfig?.config?.tabName,
  hrHandbook: () => sessionVars.hrHandBook?.screenDescription,
  talentProfile: () => sessionVars.pageNavigationObject?.talentDescription,
  elvora: () => sessionVars.Helpdeskname,
}

const text = (title: string) =>
  title in textMessages.messages ? textMessages.messages[title as keyof typeof textMessages.messages] : title

/** Fits the header to a page that is being loaded. A page without a row keeps what the page before left. */
export function updateHeader(page: keyof Pages) {
  if (page === 'taxRegime') sessionVars.isInvTaxRegimePopupShown = false
  const row = headers[page]
  header.set({ status: '', selectedCount: undefined, selected: row?.[1] ?? '' })
  if (!row) {
    // The login page leaves nothing to keep.
    if (user && !header.value.isShown)
      header.set({ isShown: true, bottomMenu: true, menuButton: true, back: true, title: '' })
    return
  }
  const [title, , ...codes] = row
  const has = (code: HeaderCode) => codes.includes(code)
  const change: Partial<typeof header.value> = {
    isShown: !has('noHeader'),
    back: !withoutBack.includes(page),
  }

  if (!has('keepTitle')) {
    const shown = computed[page]?.() || text(title)
    if (shown) change.title = has('untranslated') ? shown : t(shown)
  }
  if (!has('keepBottomMenu')) change.bottomMenu = !has('noBottomMenu')
  if (!has('keepMenuButton')) change.menuButton = !has('noMenuButton')
  if (!has('keepBell')) change.bell = !has('noBell')
  if (!has('keepSearchButton')) change.search = has('search')
  if (!has('keepSearchText')) change.isSearching = false
  if (!has('keepAddButton')) change.add = has('addShown')
  if (!has('keepToggle')) change.toggle = has('toggleShown')
  if (has('listIcon')) change.toggleIcon = 'list'
  if (has('gridIcon')) change.toggleIcon = 'grid'
  if (has('histHidden')) change.history = false
  if (has('histBySelvane')) change.history = !settings.isSelvaneCustomer
  if (has('footerShown')) change.footer = true
  if (has('footerHidden')) change.footer = false
  if (has('titleMenu')) change.titleMenu = true
  if (has('titleUnhooked')) change.titleMenu = false
  const placeholder = codes.find(code => code.startsWith('placeholder:'))
  if (placeholder) change.placeholder = t(text(placeholder.slice('placeholder:'.length)))
  header.set(change)
}
