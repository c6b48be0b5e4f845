import './chart.css'
import { html, nothing, type TemplateResult } from 'lit'
import { pause } from '#base/scope'
import { t, View } from '#frame/view'
import type { Tone } from './badge'
import type { Drawing } from './chartDrawing'
import { fold } from './fold'
import { numberLocale } from './money'
import { ring } from './ring'
import { Fetched } from './states'
import { table } from './table'

/** One of the theme's, or one that the company gives. */
type Colour = Tone | `#${string}`

const tones: Tone[] = ['primary', 'warning', 'info', 'success', 'danger', 'secondary']

/** After the theme's six come paler ones of the same. */
function colourOf(colour: Colour | undefined, index: number) {
  if (colour?.startsWith('#')) return colour
  const tone = colour ?? tones[index % tones.length]
  const full = tone === 'primary' ? 'var(--tick)' : `var(--bs-${tone}-text-emphasis)`
  return colour || index < tones.length ? full : `color-mix(in srgb, ${full} 50%, var(--bs-body-bg))`
}

const plain = (value: number) => value.toLocaleString(numberLocale())

/** The picture alone. The library comes with the first one; its page goes first. */
class ChartPicture extends View<Drawing> {
  private library = new Fetched(this, async () => {
    await pause(100, this.signal)
    return import('./chartDrawing')
  })
  private theme = new MutationObserver(() => this.paint())
  private painted = ''
  private erase?: () => void

  override init() {
    this.theme.observe(document.documentElement, { attributes: true })
  }

  override onClose() {
    this.theme.disconnect()
    this.erase?.()
  }

  protected override updated() {
    if (this.painted !== JSON.stringify(this.options)) this.paint()
  }

  private paint() {
    const canvas = this.querySelector('canvas')
    if (!canvas || !this.isConnected) return
    this.erase?.()
    this.erase = this.library.value?.draw(canvas, this.options)
    this.painted = JSON.stringify(this.options)
  }

  override render() {
    return this.library.show(() => html`<canvas aria-hidden="true"></canvas>`, { loading: () => html`` })
  }
}

customElements.define('hr-chart', ChartPicture)

const legend = (entries: { colour: string; text: unknown }[]) => html`
  <ul class="legend">
    ${entries.map(({ colour, text }) => html`<li><i style="background: ${colour}"></i><span>${text}</span></li>`)}
  </ul>`

interface PieChart {
  label: string
  slices: readonly { label: string; value: number; colour?: Colour }[]
  /** A slice's figure in the legend; its share in whole percent unless given. */
  format?: (value: number) => string
}

/** Shares of a whole, with a legend that says each in words. */
export function pieChart({ label, slices, format }: PieChart): TemplateResult {
  const values = slices.map(({ value }) => value)
  const total = values.reduce((sum, value) => sum + value, 0)
  const figure = format ?? ((value: number) => `${total ? Math.round((100 * value) / total) : 0}%`)
  const colours = slices.map(({ colour }, index) => colourOf(colour, index))
  return html`
    <figure class="chart" aria-label=${label}>
      ${total ? ring(slices.map(({ value }, index) => ({ value, colour: colours[index]! }))) : nothing}
      ${legend(slices.map((slice, index) => ({ colour: colours[index]!, text: html`${slice.label} <b>${figure(slice.value)}</b>` })))}
    </figure>`
}

interface Series {
  name: string
  /** One for each label; a missing one leaves a gap. */
  values: readonly (number | undefined)[]
  /** Columns unless given. */
  kind?: 'bar' | 'line'
  /** One for all, or one for each column. */
  colour?: Colour | Colour[]
  /** For another unit than the first series has. */
  isOnSecondAxis?: boolean
  format?: (value: number) => string
}

interface Chart {
  label: string
  /** What stands along the foot: years, months, answers. */
  labels: readonly string[]
  series: readonly Series[]
}

/** Columns and lines, with the same figures as a table under them. */
export function chart({ label, labels, series: given }: Chart): TemplateResult {
  const series = given.map(({ values, colour, kind = 'bar', format = plain, ...rest }, index) => ({
    ...rest,
    kind,
    format,
    values: labels.map((_, at) => values[at] ?? null),
    colours: [colour].flat().map(one => colourOf(one, index)),
  }))
  const columns = series.map(({ name, values, format }) => ({
    label: name,
    isNumber: true,
    cell: (_: string, at: number) => (values[at] === null ? '–' : format(values[at]!)),
  }))
  return html`
    <figure class="chart" aria-label=${label}>
      <hr-chart .options=${{ labels, series } satisfies Drawing}></hr-chart>
      ${legend(series.map(({ name, colours }) => ({ colour: colours[0]!, text: name })))}
      ${fold(t('Figures'), table({ label, rows: labels, columns: [{ label: '', cell: row => row }, ...columns] }), false)}
    </figure>`
}
