/*
 * Edits the company's theme and shows each change in the whole app before it is saved. What is
 * edited lives in two parts, the plain record and a stack of colour layers, which `edited` joins
 * again into one theme. Each choice goes through `show`, which hands that theme to the form, as
 * the draft to save, and to the app, as the preview. Saving sends the form's values, keeps the
 * result as the stored theme and loads it afresh; closing the page puts the stored theme back.
 */
import { readColor } from '#base/colors'
import { getCompanyCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { trackView } from '#device/analytics'
import { confirm, showPopup } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { insist } from '#server/insist'
import { readCompanyConfiguration } from '#session/company'
import {
  applyTheme,
  isDarkMode,
  keepTheme,
  lookOf,
  setDarkMode,
  storedTheme,
  type ThemeRecord,
  textOn,
} from '#session/theme'
import { tick } from '#ui/field'
import { Form } from '#ui/form'
import { logo } from '#ui/logo'
import { isSameValue } from '#ui/sameValue'
import { UpdateThemeConfiguration } from './theme.server'
import {
  type Layers,
  layerColors,
  palette,
  pick,
  pickers,
  pickFromPalette,
  pickPreset,
  presets,
} from './themeLayers'

/** The company's own colours for the header and the menu. */
const places = [
  ['headerColor', 'Header'],
  ['HeaderFontColor', 'Text in the header'],
  ['MenuProfileBGColor', 'Top of the menu'],
  ['MenuBGColor', 'Menu'],
  ['MenuFontColor', 'Text in the menu'],
] as const

/**
 * Derived from the list, so a place added there must also get its entry in `shown` of
 * headerAndMenu, or the types don't match.
 */
type Place = (typeof places)[number][0]

export default class ChangeTheme extends View {
  /**
   * The theme without its themeChanges, which are held as layers instead.
   */
  @state() private record: ThemeRecord = {}
  /**
   * The colour choices in the order they were made, a later one winning over an earlier one. An
   * empty list is the default look.
   */
  @state() private layers: Layers = []
  /** Has the app ask before a theme is lost that was not saved. */
  private form = new Form(this, { theme: {} as ThemeRecord })

  override connectedCallback() {
    super.connectedCallback()
    this.load()
  }

  /**
   * Starts from the form's values and not from the stored theme, so that a draft which was brought
   * back fills the controls and the preview alike.
   */
  override init() {
    trackView('setings_page')
    // One that was not saved may have come back.
    this.start(this.form.values.theme)
    applyTheme(this.edited)
  }

  /** What was not saved ends with the page. */
  override onClose() {
    applyTheme(storedTheme())
  }

  /**
   * Makes the stored theme the state that counts as unchanged. It runs at the start and again
   * after a save, when there is nothing left to lose.
   */
  private load() {
    this.start(storedTheme())
    // Takes `edited` rather than the stored theme, so that the form gets the same shape as from
    // `show`, with themeChanges present even when there are none.
    this.form.reset({ theme: this.edited })
  }

  /**
   * Stored changes come back as a single layer, since the steps that led to them aren't kept.
   * Empty changes give no layer at all, because the row for the default look is marked by the
   * length of the list.
   */
  private start({ themeChanges = {}, ...record }: ThemeRecord = {}) {
    this.record = record
    this.layers = Object.keys(themeChanges).length ? [{ name: 'stored', colors: themeChanges }] : []
  }

  private get edited(): ThemeRecord {
    return { ...this.record, themeChanges: layerColors(this.layers) }
  }

  private change(layers: Layers) {
    this.layers = layers
    this.show()
  }

  /**
   * A colour input gives '#118cf5', while the record holds these places without the sign, as
   * '118cf5'.
   */
  private paint(place: Place, color: string) {
    this.record = { ...this.record, [place]: color.slice(1) }
    this.show()
  }

  /**
   * Needed after each change of the record or the layers: without the form the change would not be
   * saved, without applyTheme it would not be seen.
   */
  private show() {
    this.form.set({ theme: this.edited })
    applyTheme(this.edited)
  }

  /**
   * A refusal ends in a toast and leaves the draft, the form and the preview as they are, so the
   * user can save again.
   */
  private async saveThemeConfig() {
    const { isSaved, data, message } = await this.form.send(({ theme }) =>
      insist(
        () => UpdateThemeConfiguration(theme),
        'Unable to update theme configuration, please try again.',
      ),
    )
    if (!isSaved) return toastAlert(t(message || 'No Success'), 4000)
    // The record that the server returns goes before the local one, which steps in when the reply
    // has no data. This must come before `load`, which reads the stored theme.
    keepTheme(data ?? this.edited)
    // The login screen keeps the theme only where the company's switches say that there is one.
    readCompanyConfiguration(getCompanyCode()).catch(() => {})
    this.load()
    toastAlert(t(textMessages.messageSubject.ThemeConfigSaved))
  }

  private async confirmationBeforeThemeReset() {
    const answer = await confirm({
      title: t('Confirm!'),
      message: t('Are you sure you want to reset the theme? '),
      btnText: t('Reset for everybody'),
    })
    if (!answer) return
    // The logo can't be chosen on this page, so it survives the reset; the colours of the header
    // and the menu go with the rest.
    this.record = { LogoImage: this.record.LogoImage }
    // Puts the emptied theme into the form first, because saving sends the form's values. If the
    // save fails, the reset remains as an unsaved draft.
    this.change([])
    await this.saveThemeConfig()
  }

  /**
   * Dark mode takes effect at once and isn't part of the theme that is saved for everybody. No
   * state field holds it, so its switch has to ask for the new render.
   */
  override render() {
    return html`
      <main class="app-main">
        <div class="list-group">
          <div class="list-group-item">
            ${tick({
              label: t('Dark mode'),
              isOn: isDarkMode(),
              isSwitch: true,
              onChange: isOn => {
                setDarkMode(isOn)
                this.requestUpdate()
              },
            })}
          </div>
        </div>
        ${isDarkMode() ? html`<p class="mt-2"><small>${t('In dark mode only the main colour changes.')}</small></p>` : nothing}
        ${this.presets()} ${this.palette()} ${this.ownColors()} ${this.headerAndMenu()}
      </main>
      <section class="app-actions d-flex gap-2">
        <button class="btn btn-light" @click=${this.confirmationBeforeThemeReset}>${t('Reset')}</button>
        <button class="btn btn-light" @click=${() => showPopup('themePreview')}>${t('Preview')}</button>
        <button class="btn btn-primary flex-fill" @click=${this.saveThemeConfig}>${t('Save for everybody')}</button>
      </section>`
  }

  /**
   * A preset counts as chosen if laying it over the present layers would change no colour. So Wine
   * loses its mark once another text colour is picked on top, and a stored theme gets its mark
   * back although its layer is just named 'stored'.
   */
  private presets() {
    const own = lookOf({}).colors
    const row = (label: string, isChosen: boolean, colors: string[], choose: () => void) => html`
      <label class="list-group-item item">
        <input class="form-check-input" type="radio" name="preset" .checked=${isChosen} @change=${choose} />
        <span>${label}</span>
        <span class="d-flex gap-1" aria-hidden="true"
          >${colors.map(color => html`<span class="border rounded-circle p-2" style="background:${color}"></span>`)}</span
        >
      </label>`
    return html`
      <div class="head"><h2>${t('Themes')}</h2></div>
      <p><small>${t('The whole company sees the colours that you save here.')}</small></p>
      <div class="list-group" role="radiogroup" aria-label=${t('Themes')}>
        ${row(
          t('Default'),
          !this.layers.length,
          pickers.map(({ colors: [name] }) => own[name]),
          () => this.change([]),
        )}
        ${presets.map(preset => {
          const { name, primary, icon, text, card, background } = preset
          const layers = pickPreset(this.layers, preset)
          const isChosen = isSameValue(layerColors(layers), layerColors(this.layers))
          return row(t(name), isChosen, [primary, icon, text, card, background], () => this.change(layers))
        })}
      </div>`
  }

  /**
   * A colour from here replaces all the layers, so presets and own colours chosen before are
   * dropped. The header and the menu keep theirs, as they are in the record.
   */
  private palette() {
    const chosen = layerColors(this.layers)['--primary']
    return html`
      <div class="head"><h2>${t('Main colour')}</h2></div>
      <div class="card p-3">
        <div class="d-flex flex-wrap gap-2">
          ${palette.map(
            color => html`<button
              class="avatar border-0"
              style="background:${color};color:${textOn(color)}"
              aria-label=${color}
              aria-pressed=${color === chosen}
              @click=${() => this.change(pickFromPalette(color))}
            >
              ${color === chosen ? html`<i class="bi bi-check-lg"></i>` : nothing}
            </button>`,
          )}
        </div>
      </div>`
  }

  /** A colour that would hide something is shown as what it gives way to. */
  private colorRow(
    id: string,
    label: string,
    given: string | undefined,
    shown: string,
    choose: (color: string) => void,
  ) {
    // A colour that is missing or can't be read falls back to the one in use, and then the row
    // names one colour. If both exist and differ, the input keeps the given colour and the text
    // names both.
    const color = readColor(given) ?? shown
    return html`
      <label class="list-group-item">
        <span
          ><b>${t(label)}</b
          ><small
            >${color === shown ? color : t('{color}, shown as {shown} to be readable', { color, shown })}</small
          ></span
        >
        <input
          class="form-control form-control-color"
          type="color"
          id=${id}
          .value=${color}
          @input=${(event: Event) => choose((event.target as HTMLInputElement).value)}
        />
      </label>`
  }

  /**
   * Sets the raw choices beside the look worked out from them. A picker may govern several
   * colours; the first stands for all of them in its row.
   */
  private ownColors() {
    const changes = layerColors(this.layers)
    const { colors } = lookOf(this.edited)
    return html`
      <div class="head"><h2>${t('Own colours')}</h2></div>
      <div class="list-group">
        ${pickers.map(picker => {
          const [name] = picker.colors
          return this.colorRow(picker.name, picker.label, changes[name], colors[name], color =>
            this.change(pick(this.layers, picker, color)),
          )
        })}
      </div>`
  }

  private headerAndMenu() {
    const { header, menu, top } = lookOf(this.edited)
    // The colours as they come out after lookOf, not as entered. With a menu of '102030' and no
    // text colour given, MenuFontColor is '#ffffff' here.
    const shown: Record<Place, string> = {
      headerColor: header.surface,
      HeaderFontColor: header.text,
      MenuProfileBGColor: top.surface,
      MenuBGColor: menu.surface,
      MenuFontColor: menu.text,
    }
    return html`
      <div class="head"><h2>${t('Header and menu')}</h2></div>
      <div class="list-group">
        <div class="list-group-item">
          <span>${t('Company logo')}</span>
          <span class="logo">${logo(this.record.LogoImage, t('Company logo'))}</span>
        </div>
        ${places.map(([place, label]) =>
          this.colorRow(place, label, this.record[place], shown[place], color => this.paint(place, color)),
        )}
      </div>`
  }
}
