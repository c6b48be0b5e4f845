import { type AnyView, t } from '#frame/view'
import { Attachments } from '#ui/attachments'
import { badge, type Tone } from '#ui/badge'
import { type HelpTicket, uploadImage } from './helpDesk.server'

const veryUrgent = { value: '3', label: 'Very Urgent', tone: 'danger' } as const

const priorities = [
  { value: '2', label: 'Normal', tone: 'secondary' },
  { value: '1', label: 'Urgent', tone: 'warning' },
  veryUrgent,
] as const

export const requestPriority = (id: string) => priorities.find(({ value }) => value === id) ?? veryUrgent

export const priorityChoices = () => priorities.map(({ value, label }) => ({ value, label: t(label) }))

export function priorityBadge({ priorityId }: HelpTicket) {
  const { tone, label } = requestPriority(priorityId)
  return badge(tone, label)
}

export const helpStatuses: { code: string; label: string; tone: Tone }[] = [
  { code: 'Open', label: 'Open', tone: 'primary' },
  { code: 'InProgress', label: 'In Progress', tone: 'warning' },
  { code: 'Closed', label: 'Closed', tone: 'success' },
]

export const helpDeskBadge = ({ statusCode, statusName }: HelpTicket) =>
  badge(helpStatuses.find(({ code }) => code === statusCode)?.tone ?? 'secondary', statusName)

/** The one picture of a request or a reply. */
export const requestPicture = (host: AnyView, { keepsCopy = false } = {}) =>
  new Attachments(host, uploadImage, {
    label: t('Attach a picture'),
    isPhotoOnly: true,
    photo: { quality: 90, width: 1024, height: 1024, keepsCopy },
  })
