/*
 * Keeps a theme as a list of named layers and flattens that list into one set of CSS variables.
 * Every choice returns a new list and leaves the one it was given untouched, so a caller has to
 * keep the result. Picks from the colour pickers and from the presets are added to the list, while
 * a palette colour starts it afresh. The order of the list decides which colour wins.
 */
import type { ThemeColor, ThemeRecord } from '#session/theme'

type Colors = NonNullable<ThemeRecord['themeChanges']>

/** The choices made for a theme, the latest last: for each colour it is the latest one that counts. */
export type Layers = readonly { name: string; colors: Colors }[]

export const presets = [
  {
    name: 'Wine',
    primary: '#7a2e4d',
    icon: '#7a2e4d',
    text: '#241a1f',
    card: '#ffffff',
    background: '#f7f2f4',
  },
  {
    name: 'Forest',
    primary: '#1f6b45',
    icon: '#1f6b45',
    text: '#16211b',
    card: '#ffffff',
    background: '#eff5f1',
  },
  {
    name: 'Sky',
    primary: '#1d4ed8',
    icon: '#1d4ed8',
    text: '#141b2d',
    card: '#ffffff',
    background: '#eef3fd',
  },
  {
    name: 'Sand',
    primary: '#b45309',
    icon: '#8a4207',
    text: '#2a2118',
    card: '#fffdf8',
    background: '#f6efe2',
  },
  {
    name: 'Night',
    primary: '#280071',
    icon: '#4b2a9b',
    text: '#191326',
    card: '#ffffff',
    background: '#f1eef8',
  },
]

export const palette = [
  '000000',
  '3F65D5',
  '6610f2',
  '6f42c1',
  'e83e8c',
  'e91f4f',
  'fd7e14',
  'feb204',
  '2bd992',
  '20c997',
  '17a2b8',
  'BD0100',
  '280071',
].map(digits => `#${digits}`)

/** The five colours to choose freely, and what each recolours. */
export const pickers: { name: string; label: string; colors: [ThemeColor, ...ThemeColor[]] }[] = [
  { name: 'primaryColor', label: 'Main colour', colors: ['--primary', '--icon-color', '--primary-fill'] },
  { name: 'iconBorderColor', label: 'Border of icons', colors: ['--border-fill'] },
  { name: 'textColor', label: 'Text', colors: ['--text-color', '--caption-color'] },
  { name: 'cardColor', label: 'Cards', colors: ['--card-color'] },
  { name: 'backgroundColor', label: 'Background', colors: ['--background-color'] },
]

/**
 * Drops the layer of the same name before adding the new one at the end, so a name occurs once and
 * a repeated choice moves to the front in precedence. Replacing it in place would leave it hidden
 * under layers chosen since.
 */
const put = (layers: Layers, name: string, colors: Colors): Layers => [
  ...layers.filter(layer => layer.name !== name),
  { name, colors },
]

export const pick = (layers: Layers, { name, colors }: (typeof pickers)[number], color: string) =>
  put(layers, name, Object.fromEntries(colors.map(variable => [variable, color])))

/** A colour of the palette leaves nothing else changed. */
export const pickFromPalette = (color: string): Layers => [
  { name: 'primaryColor', colors: { '--primary': color, '--primary-fill': color } },
]

/**
 * Sets all eight variables that the pickers can set, so a preset hides each earlier pick, and a
 * later pick changes its own variables only. The preset's `icon` goes to the border: Sand gives
 * #8a4207 to `--border-fill` but #b45309 to `--icon-color`.
 */
export const pickPreset = (
  layers: Layers,
  { primary, icon, text, card, background }: (typeof presets)[number],
) =>
  put(layers, 'definedTheme', {
    '--background-color': background,
    '--primary': primary,
    '--icon-color': primary,
    '--text-color': text,
    '--caption-color': text,
    '--card-color': card,
    '--primary-fill': primary,
    '--border-fill': icon,
  })

/**
 * Later layers overwrite earlier ones variable by variable: Forest followed by a text colour of
 * #000000 keeps `--primary` at #1f6b45. The empty object in front takes the writes, so no layer is
 * altered, and no layers give no colours.
 */
export const layerColors = (layers: Layers): Colors =>
  Object.assign({}, ...layers.map(({ colors }) => colors))
