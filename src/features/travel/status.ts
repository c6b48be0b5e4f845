/*
 * Draws a status as a coloured badge, ignoring case; others are secondary.
 */
import { badge, type Tone } from '#ui/badge'

const tones: Record<string, Tone | undefined> = {
  pending: 'warning',
  approved: 'success',
  rejected: 'danger',
}

export const statusBadge = (status: string) => badge(tones[status.toLowerCase()] ?? 'secondary', status)
