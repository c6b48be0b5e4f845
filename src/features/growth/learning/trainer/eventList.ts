/*
 * Draws calendar trainings as a list, or an empty state when there are none. The caller passes
 * `none` already translated, whereas the fallback name is translated here; a missing venue leaves
 * no empty line.
 */
import { html, nothing, t } from '#frame/view'
import { momentName } from '#ui/dayName'
import { emptyState } from '#ui/states'
import type { CalendarEvent } from './trainer.server'

const row = ({ name, timestart, venue }: CalendarEvent) => html`<li class="list-group-item">
  <span class="icon"><i class="bi bi-easel"></i></span>
  <span>
    <b>${name || t('Training')}</b><small>${momentName(timestart)}</small>${venue ? html`<small>${venue}</small>` : nothing}
  </span>
</li>`

/** Trainings of the calendar; `none` stands in their place. */
export const eventList = (events: CalendarEvent[], none: string) =>
  events.length
    ? html`<ul class="list-group">${events.map(row)}</ul>`
    : emptyState({ icon: html`<i class="bi bi-calendar3"></i>`, title: none })
