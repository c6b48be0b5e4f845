import { svg, type TemplateResult } from 'lit'
import encode from 'qr'

/** A QR code of a text. It takes the width of its place and is dark on white in every theme. */
export function qrCode(text: string, label: string): TemplateResult {
  const rows = encode(text, 'raw')
  const dark = rows.flatMap((row, y) => row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : '')))
  return svg`<svg
    class="qr"
    role="img"
    aria-label=${label}
    viewBox="0 0 ${rows.length} ${rows.length}"
    shape-rendering="crispEdges"
  ><path fill="#fff" d="M0 0h${rows.length}v${rows.length}H0z"/><path fill="#000" d=${dark.join('')}/></svg>`
}
