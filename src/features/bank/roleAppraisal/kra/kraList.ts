/*
 * Draws the parts that the sheets about a role's KRAs share: the role's summary, the grouped list
 * of KRAs and the total weightage. The caller passes in how a row is drawn, so the same grouping
 * can hold rows to read or rows of another kind. Grouping and sums come from the rules, and the
 * markup of rows and boxes from the shared parts.
 */
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { badge } from '#ui/badge'
import { figureRow, roleSummary, totalBox } from '../parts'
import type { RoleHolder } from '../roleList'
import type { Kra, RoleDetails } from './kra.server'
import { kraGroups, weightageTotal } from './rules'

export const kraRoleSummary = ({ roleDescription, roleType, cohort }: RoleDetails, holder?: RoleHolder) =>
  roleSummary({ Role: roleDescription, 'Role Type': roleType, Cohort: cohort }, holder)

const group = (title: string, total: number | undefined, rows: unknown) => html`
  <section class="stack" aria-label=${title}>
    <div class="head m-0"><h2>${title}</h2><b class="text-primary">${total}</b></div>
    ${rows}
  </section>`

/** The KRAs under their groups, each group with its total, and the ease KRA last. */
export const renderKraList = (kras: Kra[], ease: Kra | undefined, row: (kra: Kra) => TemplateResult) => html`
  ${kraGroups(kras).map(({ groupDesc, members }) => group(groupDesc || t('KRA'), weightageTotal(members), members.map(row)))}
  ${ease ? group(t('Ease KRA'), ease.defaultWeightage, figureRow(ease.kraDescription, '', ease.defaultWeightage ?? '-')) : nothing}`

/**
 * A KRA marked both as added and as removed gets the “Added” badge, as that flag is asked first.
 * With neither flag the detail is falsy, and the row leaves it out.
 */
export function assignedRow(kra: Kra) {
  const change = kra.isKRAAddedAfterRevision
    ? badge('success', 'Added')
    : kra.isKRARemovedAfterRevision && badge('danger', 'Removed')
  // A weightage of 0 shows as a dash, just like a missing one.
  return figureRow(kra.kraDescription, change, kra.userWeightage || '-')
}

/**
 * The ease KRA's default weightage is where the sum starts: 30 and 50 with an ease KRA of 20 give
 * 100.
 */
export const krasWeight = (kras: Kra[], ease?: Kra) =>
  html`<div class="mb-2">${totalBox(t('Total weightage'), weightageTotal(kras, ease), ease && t('Including the ease KRA'))}</div>`
