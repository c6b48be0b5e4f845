/*
 * Draws the fields for the year, the vendor and category, the people covered, the nominee and the
 * employers. Each function takes what it needs from the `Enrolment`: the loaded lists and the
 * `cover` form, whose `bind` ties a control to its value. The year and the people are shown as
 * `chosenIn` gives them, so the user sees the same choice that `coverFaults` judges.
 */
import { html, nothing, t } from '#frame/view'
import { failureText } from '#server/servers'
import { select } from '#ui/choices'
import { facts } from '#ui/facts'
import { faultText, field, tick } from '#ui/field'
import { section } from '#ui/section'
import { type Fetched, failedLine } from '#ui/states'
import { ticked, tickRow } from '#ui/tickRow'
import type { Typing } from '#ui/typing'
import { chosenIn } from './cover'
import type { Enrolment } from './enrolment'
import { fieldGroup } from './pieces'

/**
 * Puts the field's label before the error, so the user can tell which of the lists failed.
 */
const failure = (list: Fetched<unknown>, label: string) =>
  failedLine(list, `${label}: ${failureText(list.error)}`)

function yearField({ cover, calendars, offers }: Enrolment) {
  const label = t('Enrolment year')
  const years = calendars.value
  // No list yet leads to the failure line, whereas a list that came without any year leads to the
  // fault text below.
  if (!years) return failure(calendars, label)
  const { year } = chosenIn(cover.values, offers)
  if (!year) return faultText(cover.faults.calenderId)
  // With a single year there is nothing to choose, so it is shown as plain text.
  if (years.length === 1) return facts({ 'Enrolment year': year.calenderDescription })
  const choices = years.map(one => ({ value: one.calenderId, label: one.calenderDescription }))
  // Shows the year that counts, not the stored text: with nothing stored and the years 4 and 5 on
  // offer, 4 is shown as chosen.
  return select({ label, choices, ...cover.bind('calenderId', { shown: String(year.calenderId) }) })
}

/**
 * `as const` keeps the names as literal types, which lets them index the `Enrolment` and be passed
 * to `bind`.
 */
const masterChoices = [
  { name: 'vendorId', list: 'vendors', label: 'E-pharmacy vendor', empty: 'Select Vendor' },
  { name: 'categoryId', list: 'categories', label: 'Category', empty: 'Select Category' },
] as const

/** The year, and the vendor and the category where the policy has any. */
export const termFields = (enrolment: Enrolment) =>
  fieldGroup(
    'Policy',
    html`${yearField(enrolment)}
    ${masterChoices.map(({ name, list, label, empty }) => {
      const choices = enrolment[list].value
      return choices?.length
        ? select({ label: t(label), empty: t(empty), choices, ...enrolment.cover.bind(name) })
        : failure(enrolment[list], t(label))
    })}`,
  )

export function dependantRows({ cover, dependants, offers }: Enrolment) {
  // Changes start from the ids that count, not from the stored ones. If only the member, 1, is
  // ticked by default, ticking 2 works on a list that already has 1, so the default isn't lost.
  const { familyIds: ids } = chosenIn(cover.values, offers)
  const { onChange, error } = cover.bind('familyIds', { shown: ids })
  const rows = dependants.show(
    all => html`<div class="list-group">
      ${all.map(({ familyId, name, relation }) =>
        tickRow({
          title: name || t('Dependant'),
          details: [relation && t(relation)],
          isOn: ids.includes(familyId),
          onChange: isOn => onChange(ticked(ids, familyId, isOn)),
        }),
      )}
    </div>`,
    { empty: { title: t('Nobody is listed for this policy') } },
  )
  return section({ title: t('Who is covered') }, html`${rows}${faultText(error)}`)
}

export function policyNomineeFields({ cover }: Enrolment, typing?: Typing) {
  // Bound once and used twice: by `renamed`, to see whether the relation is a given one, and by
  // its own field.
  const relation = cover.bind('nomineeRelationship')
  /** The relation on record is that of the nominee on record. */
  const renamed = () => relation.isGiven && cover.set({ nomineeRelationship: '' })
  // `renamed` is handed to the name's binding, so changing the name empties a relation that was
  // given, and the user has to enter that of the new nominee.
  return html`
    ${field({ label: t('Nominee name'), autocapitalize: 'words', typing, ...cover.bind('nomineeName', renamed) })}
    ${field({ label: t('Relation'), autocapitalize: 'words', typing, ...relation })}`
}

/**
 * Each entry ties a switch to its two texts; the order of `labels` is switch, employer, benefits,
 * and the fields read them by position.
 */
const employments = [
  {
    isEmployed: 'currentlyEmployed',
    employer: 'nameOfEmployerSelf',
    benefits: 'benefitsAvailableSelf',
    labels: ['I am currently employed', 'Your employer', 'Your medical benefits'],
  },
  {
    isEmployed: 'spouseEmployed',
    employer: 'nameOfEmployerSpouse',
    benefits: 'benefitsAvailableSpouse',
    labels: ['My spouse is employed', "Spouse's employer", "Spouse's medical benefits"],
  },
] as const

/**
 * Turning a switch on empties its two texts, so the fields appear blank. Turning it off only hides
 * them, and `coverFaults` then no longer asks for them.
 */
export const employmentFields = ({ cover }: Enrolment) =>
  fieldGroup(
    'Employment',
    html`${employments.map(({ isEmployed, employer, benefits, labels }) => {
      const startEmpty = (isOn: boolean) => isOn && cover.set({ [employer]: '', [benefits]: '' })
      return html`${tick({ label: t(labels[0]), isSwitch: true, ...cover.bind(isEmployed, startEmpty) })}
      ${
        cover.values[isEmployed]
          ? [
              field({ label: t(labels[1]), ...cover.bind(employer) }),
              field({ label: t(labels[2]), ...cover.bind(benefits) }),
            ]
          : nothing
      }`
    })}`,
  )
