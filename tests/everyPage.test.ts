/*
 * Makes a test for each page file that a route points to. The files found on disk are first joined
 * with the route table into names, companies and addresses. `open` then chooses between no login,
 * a way through the menu and a plain address, and gives back the app with its suite. Once the page
 * is calm, logged errors, unanswered requests and barriers are judged together. Only after that
 * does the test fill in fields, because an entry can change the page or lead away from it.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { isOffered, menuEntries, routeOf } from '#features/home/menu/entries'
import { launch } from '#features/home/menu/launch'
import { prepareMenu } from '#features/home/menu/prepareMenu'
import type { Route } from '#frame/openRoutes'
import { type Address, navigate } from '#frame/pages'
import { routes } from '#frame/routes'
import { barriers } from './barriers'
import { untilCalm } from './calm'
import { expectPageKeepsEntry } from './filledForms'
import { openApp } from './openApp'
import { expectKeysStand } from './typist'

// Every page that has a route joins by itself: one that the menu leads to is opened from there by the first person
// who is offered it, any other by its address. Only your own: npx vitest run everyPage -t holidayList

interface Visit {
  /**
   * E1001 when left out. Any visit, even one that gives only this, keeps the page from being
   * opened through the menu.
   */
  as?: string
  company?: string
  address?: Address
}

/** The pages that need another visitor than E1001, or something real in their address. */
const visits: Partial<Record<keyof Pages, Visit>> = {
  configuration: { as: 'H1001' },
  cdsAssignGoalsLayout: { as: 'M1001' },
  cdsCommonLayout: { as: 'M1001', address: 'cdsCommonLayout/myteam' },
  cdsRevaRolesLayout: { as: 'H1001', address: 'cdsRevaRolesLayout/M1001' },
  deviceDetailsModule: { as: 'H1001' },
  applyClaims: { address: 'applyClaims/{"claimtypeid":"101"}' },
  deviceMapping: { as: 'H1001' },
  LMSTrainerDashboardLayout: { as: 'E1005' },
  LMSTrainingCalendarLayout: { as: 'E1005' },
  LMSHistoricalDataLayout: { as: 'E1005' },
  chatLayout: { address: 'chat/M1001/Sanjay' },
  claimForm: { address: 'claimForm/ctc' },
  medicalClaim: { address: 'medicalClaim/{"claimtypeid":"141"}' },
  threeInOneClaim: { company: 'AMBRA', address: 'threeInOneClaim/{"claimtypeid":"151"}' },
  fiveInOneClaim: { company: 'AMBRA', address: 'fiveInOneClaim/{"claimtypeid":"152"}' },
  entertainmentClaim: { company: 'AMBRA', address: 'entertainmentClaim/{"claimtypeid":"153"}' },
  furnitureClaimLayout: { company: 'AMBRA', address: 'furnitureClaimLayout/{"claimtypeid":"154"}' },
  honorariumRequestClaim: { company: 'AMBRA', address: 'honorariumRequestClaim/{"claimtypeid":"155"}' },
  honorariumClaim: { company: 'AMBRA', address: 'honorariumClaim/{"claimtypeid":"156"}' },
  outOfPocketClaim: { company: 'AMBRA', address: 'outOfPocketClaim/{"claimtypeid":"157"}' },
  sundriesCommonLayout: { as: 'M1001', address: 'sundriesCommonPageRoute/callExplanation' },
  ltaClaim: { address: 'ltaClaims/{"claimtypeid":"6","claimcode":"LTA"}' },
}

/**
 * Only the paths are read, so no page is loaded here. A file that no route names gives an empty
 * list, and so no test.
 */
const pages = Object.keys(import.meta.glob('../src/features/**/*.page.ts')).flatMap(path => {
  const file = path.slice(path.lastIndexOf('/') + 1, -'.page.ts'.length)
  // `x.ambra.page.ts` gives the name `x` and the edition `ambra`; `x.page.ts` has no edition.
  const [name, edition] = file.split('.')
  const own = Object.entries<Route>(routes).filter(([, { page }]) => page === name)
  if (!own.length) return []
  const isOfBank = edition === 'ambra' || path.includes('/bank/')
  const companies = edition === 'second' ? ['NEXT'] : isOfBank ? ['AMBRA'] : ['DEMO', 'NEXT', 'AMBRA']
  // Each parameter becomes 1: a pattern `a/:b/:c` is opened as `a/1/1`. Where that won't do,
  // `visits` gives the address.
  const addresses = own.map(([pattern]) => pattern.replace(/:\w+/g, '1') as Address)
  return { file, companies, addresses, isOpen: own[0]![1].open, visit: visits[name as keyof Pages] }
})

type Page = (typeof pages)[number]

/** Logs in on a page that asks for nothing. */
const logIn = (as: string, company: string) => openApp({ as, company, route: 'changePassword' })

/**
 * Tries person after person in each company, with a new login every time: at most four for a page
 * of AMBRA alone, ten for one of all three companies. Gives nothing if nobody is offered the page.
 */
async function openFromMenu({ companies, addresses }: Page) {
  const leading = () => menuEntries.filter(entry => addresses.includes(routeOf(entry)!))
  for (const company of companies)
    for (const as of ['E1001', 'M1001', 'H1001', ...(company === 'AMBRA' ? ['P1001'] : [])]) {
      const app = await logIn(as, company)
      // If no entry leads to the page, the other persons and companies aren't tried either, and
      // `open` goes by the address.
      if (!leading().length) return
      await prepareMenu()
      const entry = leading().find(isOffered)
      if (!entry) continue
      await launch(entry.trigger)
      return app
    }
}

async function open(page: Page) {
  const { as = 'E1001', company = page.companies[0]!, address = page.addresses[0]! } = page.visit ?? {}
  if (page.isOpen && !page.visit) return openApp({ route: address })
  const fromMenu = !page.visit && (await openFromMenu(page))
  if (fromMenu) return fromMenu
  // The menu may have been tried last as another person or in another company, so this needs a
  // login of its own.
  const app = await logIn(as, company)
  navigate(address)
  return app
}

for (const page of pages)
  test(`${page.file} opens without an error, an unanswered request or a barrier, and keeps what is entered`, async () => {
    // What nobody catches fails the run by itself.
    const logged = vi.spyOn(console, 'error')
    // Restored even when an expectation fails, so that the next page starts with an empty record.
    onTestFinished(() => logged.mockRestore())
    const { suite } = await open(page)
    await untilCalm(suite)
    const found = { errors: logged.mock.calls, unanswered: suite.unanswered, violations: await barriers() }
    expect(found).toEqual({ errors: [], unanswered: [], violations: [] })
    await expectPageKeepsEntry()
    // A choice may have led to another page.
    await untilCalm(suite)
    await expectKeysStand(suite, document.getElementById('bodyRegion')!)
  })
