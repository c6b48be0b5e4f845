import { html, type TemplateResult } from 'lit'

const drawn = new Map<string, TemplateResult>()

/** An icon by its name, for tables; in a template write `<i class="bi bi-sun"></i>`. The build puts in the drawing. */
export function icon(_name: string, drawing = ''): TemplateResult {
  let known = drawn.get(drawing)
  if (!known) {
    known = html(Object.assign([drawing], { raw: [drawing] }))
    drawn.set(drawing, known)
  }
  return known
}
