/*
 * Draws the card that the running trip and the history share. Callers pass their own figures,
 * which follow the mode, and may add a last element such as a hint.
 */
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { facts } from '#ui/facts'
import { icon } from '#ui/icon'
import type { Trip } from './trip.server'

/**
 * Keys must be lower case, since modeIcon lowers the mode before it looks here.
 */
const icons: Record<string, TemplateResult> = {
  car: icon('car-front'),
  bike: icon('scooter'),
  bus: icon('bus-front'),
  train: icon('train-front'),
}

/**
 * "Bike" finds the scooter; an unlisted mode gets the taxi.
 */
const modeIcon = (mode: string) => icons[mode.toLowerCase()] ?? icon('taxi-front')

/** Where a trip leads, with its figures, and what can be done about it. */
export const tripCard = (trip: Trip, figures: Record<string, unknown>, next?: TemplateResult) => html`
  <article class="card">
    <div class="item pt-3">
      <span class="icon">${modeIcon(trip.TravelMode)}</span>
      <span>
        <b>${trip.EndAddress || t('Trip')}</b>
        <small>${trip.StartAddress && t('From {place}', { place: trip.StartAddress })}</small>
      </span>
    </div>
    <div class="card-body pt-2">${facts({ Mode: trip.TravelMode, ...figures })} ${next ?? nothing}</div>
  </article>`
