import { idsIn, isInUnits } from '#suite/attributes'
import { todayOf } from '#suite/calendar'
import type { Company, Person } from '#suite/company'
import { type Asking, refuse } from '#suite/suite'
import { wallOf } from './samples'
import type { Group, Post } from './store'

export const roles = ['employee', 'manager', 'admin'].map((name, index) => ({ id: index + 1, name }))

export const isAdmin = (person: Person) => person.roles.includes('admin')

/** The wall, for those who run it. */
export const wallToRun = ({ company, person }: Asking) =>
  isAdmin(person) ? wallOf(company) : refuse('Only an administrator may do this.')

/** An empty list lets everybody in, and nobody can lock the administrators out. */
export const hasAccess = ({ company, person }: Asking, setting: 'userAndRoles' | 'postAccess') => {
  const wanted = idsIn(wallOf(company).config[setting])
  const holds = roles.some(({ id, name }) => wanted.includes(id) && person.roles.includes(name))
  return !wanted.length || holds || isAdmin(person)
}

export const belongs = (
  company: Company,
  person: Person,
  { members, admins, approvers, attributes }: Group,
) =>
  [...members, ...admins, ...approvers].includes(person) ||
  (attributes.length > 0 &&
    attributes.every(one => isInUnits(company, person, one.attributeTypeId, one.attributeTypeUnitIDs)))

export const decidesOn = (person: Person, { group }: Post) => !!group?.approvers.includes(person)

export const isOver = (company: Company, { event }: Post) => !!event && event.day < todayOf(company)

/** So many have reported it that nobody sees it any more. */
export function isTakenDown(company: Company, { reports }: Post) {
  const most = Number(wallOf(company).config.spamLength)
  return most > 0 && reports.size >= most
}

/** Whether the post stands on this person's wall. */
export function isShown(asking: Asking, post: Post) {
  const { company, person } = asking
  const { status, group, author } = post
  return (
    status === 'Approved' &&
    hasAccess(asking, 'userAndRoles') &&
    (!group || belongs(company, person, group)) &&
    !isTakenDown(company, post) &&
    !!(author || wallOf(company).config.rnrConfig)
  )
}

/** A post that the person may see. */
export const postFor = (asking: Asking, id: unknown) =>
  wallOf(asking.company).posts.find(
    post =>
      post.id === Number(id) &&
      (isShown(asking, post) || post.author === asking.person || decidesOn(asking.person, post)),
  ) ?? refuse('This post is no longer there.')
