/*
 * Lists one report and draws its pages as HTML bar charts. The app gets the address and the page
 * names from getPowerBiReports, and powerBiReport uses the pageName in the query to pick the
 * figures to draw.
 */
import type { Report } from '#features/company/outside/reports.server'
import type { Answers } from '#suite/suite'
import { webPage } from '#suite/webPage'

/**
 * The name of a page must be a key of figures, otherwise the page shows the overview instead.
 */
const reports: Report[] = [
  {
    reportName: 'Workforce',
    embedUrl: '/suite/portal/powerBiReport?reportId=workforce',
    pages: [
      { name: 'overview', displayName: 'Overview' },
      { name: 'attendance', displayName: 'Attendance' },
    ],
  },
]

const figures: Record<string, [title: string, bars: [label: string, value: number][]]> = {
  overview: [
    'People by department',
    [
      ['Production', 248],
      ['Quality', 61],
      ['Maintenance', 54],
      ['Stores', 22],
      ['Planning', 14],
      ['Finance', 11],
    ],
  ],
  attendance: [
    'Present this week, in %',
    [
      ['Monday', 94],
      ['Tuesday', 96],
      ['Wednesday', 95],
      ['Thursday', 91],
      ['Friday', 88],
      ['Saturday', 73],
    ],
  ],
}

const style = `body{margin:0 auto;padding:1rem}h1{font-size:1.1rem}dl{display:grid;grid-template-columns:auto 1fr;gap:.6rem}
  dd{margin:0}dd i{display:inline-block;height:1rem;margin-right:.5rem;border-radius:.25rem;background:#3a7ca5}`

export const microService: Answers['microService'] = { getPowerBiReports: () => reports }

/** Stands in for the reporting service. */
export const portal: Answers['portal'] = {
  powerBiReport({ query }) {
    // A missing or unknown pageName falls back to the overview, so that key has to stay.
    const [title, bars] = figures[query.pageName ?? ''] ?? figures.overview!
    // The largest value sets the scale and gets 70% of the width, which leaves room for the number
    // behind the bar. Production with 248 fills 70%, Quality with 61 about 17%.
    const most = Math.max(...bars.map(([, value]) => value))
    const rows = bars.map(
      ([label, value]) => `<dt>${label}</dt><dd><i style="width:${(value / most) * 70}%"></i>${value}</dd>`,
    )
    return webPage(title, `<dl>${rows.join('')}</dl>`, style)
  },
}

export const open: Answers['open'] = ['powerBiReport']
