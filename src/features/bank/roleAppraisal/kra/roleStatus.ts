/*
 * Turns a role's status and its revision flag into badges; an unknown status gets the neutral
 * tone, an empty one no badge.
 */
import { badge, type Tone } from '#ui/badge'

const tones: Record<string, Tone> = {
  'Roles to be Assigned': 'warning',
  'Roles Assigned by REPA': 'primary',
  'Roles Assignment completed': 'success',
}

export const roleBadges = (status: string, isRevised: boolean) => [
  status && badge(tones[status] ?? 'secondary', status),
  isRevised && badge('info', 'KRA Revised'),
]
