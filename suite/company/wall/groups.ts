/*
 * Lists, shows, saves and deletes the groups of the social wall. Everybody may ask for the groups
 * they belong to, while the other calls go through wallToRun, which refuses anybody but an
 * administrator. Groups live in the wall object and posts point at them directly, so saving
 * changes a group in place and deleting first looks for posts.
 */
import { isDay } from '#base/days'
import { attributeTypesOf, employeesOf, idsIn, unitsOfType } from '#suite/attributes'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { belongs, wallToRun } from './rights'
import { wallOf } from './samples'
import type { Group } from './store'

const rowOf = ({ id, name, image }: Group) => ({ groupID: id, groupName: name, groupImage: image })

const peopleRows = (people: Person[]) =>
  people.map(person => ({ employeeCode: person.code, employeeName: nameOf(person) }))

/**
 * Joins the stored ids with the company's attribute types and keeps only the units the group has
 * chosen. Ids are turned into numbers on both sides, so '7' and 7 count as the same.
 */
const attributeRows = (company: Company, { attributes }: Group) =>
  attributes.map(({ attributeTypeId, attributeTypeUnitIDs }) => ({
    ...attributeTypesOf(company).find(type => type.attributeTypeId === Number(attributeTypeId))!,
    units: unitsOfType(company, attributeTypeId).filter(unit =>
      idsIn(attributeTypeUnitIDs).includes(Number(unit.attributeTypeUnitID)),
    ),
  }))

/**
 * The right to run the wall is checked first, so others learn nothing about which groups exist.
 */
const groupToRun = (asking: Asking, id: unknown) =>
  wallToRun(asking).groups.find(group => group.id === Number(id)) ?? refuse('This group is no longer there.')

function saveGroup(asking: Asking) {
  const { suite, company, body } = asking
  const wall = wallToRun(asking)
  // Only the action 'U' changes a group; with any other action a new one is made.
  const changed = body.action === 'U' ? groupToRun(asking, body.groupID) : undefined
  const { groupName: name, startDate, endDate } = body
  // Days are compared as text, which works because year, month and day stand in that order:
  // '2026-03-09' comes before '2026-03-10'. A group without an end skips that comparison.
  if (!name || !isDay(startDate) || (endDate && endDate < startDate))
    refuse('A group needs a name and a start, and cannot end before it.')
  // Capitals do not count, so 'cricket club' clashes with 'Cricket club'. The group being changed
  // is left out, or it could not keep its own name.
  if (wall.groups.some(group => group !== changed && group.name.toLowerCase() === name.toLowerCase()))
    refuse('A group of this name is there already.')
  // A change keeps what it leaves out.
  const people = (codes: string | undefined, before: Person[] = []) =>
    codes?.split(',').flatMap(code => (code ? personOf(company, code) : [])) ?? before
  // Null without an upload, so a save whose groupImgFlag is not 'true' and that brings no file
  // removes the image.
  const chosen = body.groupImage instanceof File ? addressOf(keepFile(suite, body.groupImage)) : null
  // New ids come from the counter that wall posts use too. On a change, a missing description or
  // list of people keeps the old one, while an empty one clears it: members '' leaves nobody,
  // members undefined leaves all as they were.
  const group: Group = {
    id: changed?.id ?? ++wall.lastId,
    name,
    description: (body.description ?? changed?.description) || null,
    image: body.groupImgFlag === 'true' ? (changed?.image ?? null) : chosen,
    startDate,
    endDate,
    attributes: body.addedAttributes ? JSON.parse(body.addedAttributes) : changed!.attributes,
    members: people(body.members, changed?.members),
    admins: people(body.admins, changed?.admins),
    approvers: people(body.approvers, changed?.approvers),
  }
  // The existing object is filled rather than replaced, because posts hold a reference to it and
  // are compared by identity. A new object would cut them off from their group.
  if (changed) Object.assign(changed, group)
  else wall.groups.push(group)
}

export const microService: Answers['microService'] = {
  'socialWall/getGroupList': ({ company, person }) =>
    wallOf(company)
      .groups.filter(group => belongs(company, person, group))
      .map(group => ({
        ...rowOf(group),
        description: group.description,
        memberCount: employeesOf(company).filter(one => belongs(company, one, group)).length,
        isApprover: group.approvers.includes(person),
      })),
  'socialWall/searchGroupListOnSocialWall': asking =>
    wallToRun(asking).groups.slice(0, Number(asking.query.PageSize)).map(rowOf),
  'socialWall/searchGroupList'(asking) {
    const group = groupToRun(asking, asking.query.GroupId)
    return {
      ...rowOf(group),
      description: group.description,
      startDate: `${group.startDate}T00:00:00`,
      endDate: group.endDate ? `${group.endDate}T00:00:00` : null,
      attributes: attributeRows(asking.company, group),
      members: peopleRows(group.members),
      admins: peopleRows(group.admins),
      approvers: peopleRows(group.approvers),
    }
  },
  'socialWall/saveGroup': saveGroup,
  'socialWall/deleteGroup'(asking) {
    const wall = wallToRun(asking)
    const group = groupToRun(asking, asking.body.GroupId)
    // Without this check the posts would go on pointing at a group that is no longer in the list.
    if (wall.posts.some(post => post.group === group)) refuse('This group still has posts.')
    // This puts a new array on the wall, so code has to read wall.groups afresh instead of holding
    // on to an earlier one.
    wall.groups = wall.groups.filter(other => other !== group)
  },
}
