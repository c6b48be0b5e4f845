import { html, type TemplateResult, t } from '#frame/view'
import { tick } from '#ui/field'
import { toggled } from '#ui/toggled'

/** A box for each status; the chosen ones are handed on in the order of the screen. */
export function statusTicks(
  statuses: { value: string; label: string }[],
  chosen: string[],
  onChange: (ids: string[]) => void,
): TemplateResult {
  const ids = statuses.map(({ value }) => value)
  const toggle = (id: string) => onChange(ids.filter(one => toggled(chosen, id).includes(one)))
  return html`<fieldset>
    <legend class="h2">${t('Status')}</legend>
    <div class="w-100 d-grid">
      ${statuses.map(({ value, label }) =>
        tick({ label: t(label || '-'), isOn: chosen.includes(value), onChange: () => toggle(value) }),
      )}
    </div>
  </fieldset>`
}
