import 'leaflet/dist/leaflet.css'
import './map.css'
import {
  control,
  type DivIcon,
  divIcon,
  gridLayer,
  type Map as LeafletMap,
  layerGroup,
  map,
  marker,
  polyline,
  tileLayer,
} from 'leaflet'
import { html, LitElement, type TemplateResult } from 'lit'
import { property } from 'lit/decorators.js'
import { after } from '#base/scope'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import type { Point } from '#device/places'

declare global {
  interface Settings {
    /** The address of the map's pictures, with {s}, {apiKey}, {z}, {x} and {y}; without it the map stays plain. */
    mapTiles: string
    mapMyIndiaKey: string
  }
}

interface Options {
  /** Where the marker stands. */
  place?: Point
  /** What the marker tells. */
  title?: string
  /** What the map shows while there is no marker. */
  centre?: Point
  /** More places, marked quietly. */
  others?: (Point & { title: string })[]
  /** The two ends of a way, each under a letter. */
  stops?: (Point & { label: string; title: string })[]
  /** The way between them; the map shows all of it. */
  route?: Point[]
  /** What it shall show isn't known yet: it stays plain, and fetches no pictures of another town. */
  isWaiting?: boolean
  isFull?: boolean
  hasZoom?: boolean
  maxZoom?: number
  /** Takes the point that the user tapped. */
  onPick?: (point: Point) => void
}

const pin = (classes = '', size = 36) =>
  divIcon({
    className: `map-marker ${classes}`,
    html: '<i class="bi bi-geo-alt-fill"></i>',
    iconSize: [size, size],
    iconAnchor: [size / 2, size],
  })

const stopPin = (label: string) =>
  divIcon({
    className: 'map-stop',
    html: Object.assign(document.createElement('span'), { textContent: label }),
    iconSize: [32, 32],
  })

/** For a company without pictures. */
const plainTiles = (maxZoom: number) =>
  Object.assign(gridLayer({ maxZoom }), {
    createTile() {
      const tile = document.createElement('div')
      tile.className = 'map-tile'
      return tile
    },
  })

const pictures = (maxZoom: number) =>
  tileLayer(settings.mapTiles!, {
    subdomains: '123456',
    apiKey: settings.mapMyIndiaKey,
    maxZoom,
    className: 'map-pictures',
  } as object)

class PlaceMap extends LitElement {
  @property({ attribute: false }) options: Options = {}
  private map?: LeafletMap
  private readonly markers = layerGroup()
  private readonly resized = new ResizeObserver(() => this.map?.invalidateSize())
  private shown?: Point
  private shownRoute?: Point[]
  private isDue = false

  protected override createRenderRoot() {
    return this
  }

  override connectedCallback() {
    super.connectedCallback()
    // Its page comes first: a map would hold up the first frames.
    after(100, () => {
      this.isDue = true
      this.requestUpdate()
    })
  }

  override disconnectedCallback() {
    super.disconnectedCallback()
    this.resized.disconnect()
    // Leaflet would finish a running zoom on the map that is gone, and throw.
    if (this.map) Object.assign(this.map, { _animatingZoom: false }).remove()
    this.map = undefined
    this.shown = this.shownRoute = undefined
  }

  protected override updated() {
    if (!this.isDue || !this.isConnected || this.options.isWaiting) return
    this.map ??= this.drawMap()
    this.addMarkers()
    this.addRoute()
  }

  private drawMap() {
    const { centre, place, hasZoom = false, maxZoom = 18 } = this.options
    const { latitude, longitude } = place ?? centre ?? { latitude: 28.7041, longitude: 77.1025 }
    const drawn = map(this, {
      center: [latitude, longitude],
      zoom: Math.min(15, maxZoom),
      zoomControl: false,
      attributionControl: false,
      // Fading in would draw every tile anew with each frame.
      fadeAnimation: false,
      layers: [settings.mapTiles ? pictures(maxZoom) : plainTiles(maxZoom), this.markers],
    })
    if (hasZoom) control.zoom({ zoomInTitle: t('Zoom in'), zoomOutTitle: t('Zoom out') }).addTo(drawn)
    drawn.on('click', ({ latlng }) => {
      const { lat, lng } = latlng.wrap()
      this.options.onPick?.({ latitude: lat, longitude: lng })
    })
    this.resized.observe(this)
    this.shown = place ?? centre
    return drawn
  }

  /** A place whose address isn't known has a name too. */
  private mark({ latitude, longitude }: Point, title: string | undefined, icon: DivIcon, zIndexOffset = 0) {
    marker([latitude, longitude], { icon, title: title || t('Location'), zIndexOffset }).addTo(this.markers)
  }

  private addMarkers() {
    const { place, title, centre, others = [], maxZoom = 18 } = this.options
    this.markers.clearLayers()
    const isChosen = (point: Point) =>
      point.latitude === place?.latitude && point.longitude === place.longitude
    for (const { title, ...point } of others.filter(point => !isChosen(point)))
      this.mark(point, title, pin('map-marker-quiet', 24))
    if (place) this.mark(place, title, pin(), 1000)
    const target = place ?? centre
    if (!target || (target.latitude === this.shown?.latitude && target.longitude === this.shown.longitude))
      return
    this.map!.setView([target.latitude, target.longitude], Math.min(15, maxZoom), { animate: true })
    this.shown = target
  }

  private addRoute() {
    const { stops = [], route } = this.options
    for (const { label, title, ...point } of stops) this.mark(point, title, stopPin(label))
    if (!route?.length) return
    const line = polyline(
      route.map(({ latitude, longitude }) => [latitude, longitude]),
      { className: 'map-route', interactive: false },
    ).addTo(this.markers)
    if (route === this.shownRoute) return
    this.map!.fitBounds(line.getBounds(), { padding: [32, 32], animate: false })
    this.shownRoute = route
    this.shown = undefined
  }
}

customElements.define('hr-map', PlaceMap)

/** A map with the marker of one place. */
export const placeMap = (options: Options): TemplateResult =>
  html`<hr-map
    class="map"
    role="region"
    aria-label=${t('Map')}
    ?data-full=${options.isFull}
    .options=${options}
  ></hr-map>`

/** A coordinate as people see it, and as it is sent. */
export const roundCoordinate = (degrees: number) => Math.round(degrees * 1e6) / 1e6
