/*
 * Turns a `Drawing` into a Chart.js chart of columns and lines on a given canvas. `draw` has
 * `configure` work out the whole configuration first, with colours and font read from the canvas's
 * own computed style, and then creates the chart. The canvas must therefore stand in the document
 * by then, and a change of theme needs a new drawing. The caller keeps the function that `draw`
 * returns and runs it before it draws on the same canvas again.
 */
import {
  BarController,
  BarElement,
  CategoryScale,
  Chart,
  type ChartConfiguration,
  LinearScale,
  LineController,
  LineElement,
  PointElement,
  Tooltip,
} from 'chart.js'
import { numberLocale } from './money'

// Chart.js knows only what is registered: another kind of series needs its controller and elements
// here, or creating the chart throws.
Chart.register(BarElement, LineElement, PointElement)
Chart.register(BarController, LineController, CategoryScale, LinearScale, Tooltip)

export interface Drawing {
  labels: readonly string[]
  series: {
    name: string
    kind: 'bar' | 'line'
    /**
     * One for each label, in the same order; null stands for a missing figure, which is not the
     * same as 0.
     */
    values: (number | null)[]
    /** As CSS writes them: one for all values, or one for each. */
    colours: string[]
    isOnSecondAxis?: boolean
    format: (value: number) => string
  }[]
}

function configure(canvas: HTMLCanvasElement, { labels, series }: Drawing): ChartConfiguration {
  // A canvas knows no variables: the page works the colours out.
  const resolve = (colour: string) => {
    // The browser resolves variables and `color-mix` when the computed style is read, so the style
    // has to be set first. Each call overwrites the colour of the one before.
    canvas.style.color = colour
    return getComputedStyle(canvas).color
  }
  const text = resolve('var(--bs-secondary-color)')
  const axis = (isSecond: boolean) => {
    // A series that doesn't name its axis belongs to the first. If none is left for an axis, that
    // axis is hidden.
    const own = series.filter(({ isOnSecondAxis = false }) => isOnSecondAxis === isSecond)
    // Null and 0 count as whole. With 3, null and 4 the precision becomes 0, which keeps steps
    // such as 2.5 off the axis; a single 1.5 leaves the steps to Chart.js.
    const areWhole = own.every(({ values }) => values.every(value => !value || Number.isInteger(value)))
    // Only the first axis draws grid lines, so that two scales don't cross each other's. Titles
    // appear on both as soon as one series uses the second axis, to tell which figures belong
    // where.
    return {
      display: own.length > 0,
      position: isSecond ? ('right' as const) : ('left' as const),
      beginAtZero: true,
      border: { display: false },
      grid: { display: !isSecond, color: resolve('var(--bs-border-color)') },
      title: {
        display: series.some(one => one.isOnSecondAxis),
        text: own.map(({ name }) => name).join(', '),
        color: text,
      },
      ticks: {
        color: text,
        maxTicksLimit: 6,
        precision: areWhole ? 0 : undefined,
        format: { notation: 'compact' as const, maximumFractionDigits: 2 },
      },
    }
  }
  // This default is shared by all charts on the page, and has to be set before the chart is
  // created.
  Chart.defaults.font.family = getComputedStyle(canvas).fontFamily
  return {
    type: 'bar',
    data: {
      labels: [...labels],
      datasets: series.map(({ name, kind, values, colours, isOnSecondAxis }) => {
        // A list gives each column its own colour, by position; a single colour goes in as plain
        // text and holds for the whole series.
        const fill = colours.length > 1 ? colours.map(resolve) : resolve(colours[0]!)
        // Chart.js draws a lower `order` on top, so lines stay visible over columns. The hover
        // colours repeat the normal ones, or Chart.js would work out its own.
        return {
          type: kind,
          label: name,
          data: values,
          yAxisID: isOnSecondAxis ? 'second' : 'y',
          order: kind === 'line' ? 0 : 1,
          backgroundColor: fill,
          hoverBackgroundColor: fill,
          borderColor: fill,
          hoverBorderColor: fill,
          borderWidth: kind === 'bar' ? 0 : 2,
          borderRadius: 6,
          maxBarThickness: 32,
        }
      }),
    },
    options: {
      animation: false,
      maintainAspectRatio: false,
      locale: numberLocale(),
      interaction: { mode: 'index', intersect: false },
      scales: { x: { grid: { display: false }, ticks: { color: text } }, y: axis(false), second: axis(true) },
      plugins: {
        tooltip: {
          callbacks: {
            label: ({ datasetIndex, raw }) => {
              // The datasets are made from `series` in the same order, so the index finds the
              // series and with it the format of its unit.
              const { name, format } = series[datasetIndex]!
              return `${name}: ${raw === null ? '–' : format(raw as number)}`
            },
          },
        },
      },
    },
  }
}

/** Draws on the canvas, and gives the function that ends the drawing. */
export function draw(canvas: HTMLCanvasElement, drawing: Drawing) {
  // Chart.js throws if the canvas still carries a chart, hence the need to call the returned
  // function before the next drawing.
  const chart = new Chart(canvas, configure(canvas, drawing))
  return () => chart.destroy()
}
