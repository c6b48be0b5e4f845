/*
 * Draws the attributes of a position and its holder, its groups, and the places tied to it.
 * Calling the tab sets up its reads; the function it returns only draws, so it can run at each
 * render. The parts load and fail separately. Leave types and weekly offs wait for the group
 * header, because their requests need the group ids it brings.
 */
import { dotted } from '#base/lines'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { Following } from '#ui/following'
import { Fetched, loadingRows } from '#ui/states'
import { table } from '#ui/table'
import { attributeFacts } from '../pieces'
import {
  getPositionAttributeDetails,
  getPositionCodeEmpLevelAttribute,
  getPositionCodeEmployeeLocation,
  getPositionCodeGeoLocation,
  getPositionCodeGroupDeatils,
  getPositionCodGroupHeader,
  type HolderPlace,
} from './holder.server'
import type { PositionTab } from './holderTabs'

/**
 * Folds a list under a title. An empty answer shows "None", so it can be told apart from one that
 * is still loading.
 */
const part = <Row>(
  title: string,
  rows: Fetched<Row[] | undefined>,
  content: (rows: Row[]) => TemplateResult,
) =>
  fold(
    t(title),
    rows.show(found => (found.length ? content(found) : html`<p class="small">${t('None')}</p>`), {
      loading: () => loadingRows(1),
    }),
  )

function placeRow(place: HolderPlace) {
  // The keys serve as labels, and their order is the order on screen. A use that is off becomes an
  // empty text in the line below.
  const uses = { 'Punch in': place.punchin, 'Punch out': place.punchOut, Login: place.login }
  // A `rangeInKM` of "2" shows as "2 km"; an empty one falls back to `geoRange` as it came. Both
  // are text, so "0" counts as filled and shows as "0 km".
  const range = place.rangeInKM ? `${place.rangeInKM} ${t('km')}` : place.geoRange
  return html`<li class="list-group-item px-0">
    <span class="icon"><i class="bi bi-geo-alt"></i></span>
    <span>
      <b>${place.locationAlias || '-'}</b>
      <small>${dotted(range, ...Object.entries(uses).map(([use, isOn]) => (isOn ? t(use) : '')))}</small>
      <small>${[place.fromDate, place.toDate].filter(Boolean).map(dayText).join(' – ')}</small>
    </span>
  </li>`
}

const places = (rows: HolderPlace[]) => html`<ul class="list-group">${rows.map(placeRow)}</ul>`

const leaveTypes = (rows: { leavetypedescription: string }[]) =>
  html`<ol class="mb-0">${rows.map(row => html`<li>${row.leavetypedescription}</li>`)}</ol>`

const weeklyOffs = (rows: { type: string; week: string; wodays: string }[]) =>
  table({
    label: t('Weekly offs'),
    rows,
    columns: [
      { label: t('No.'), cell: (_, index) => index + 1 },
      { label: t('Type'), cell: ({ type }) => type },
      { label: t('Week'), cell: ({ week }) => week },
      { label: t('Days'), cell: ({ wodays }) => wodays },
    ],
  })

/** The attributes of position and holder, the groups, and the places. */
export const attributesTab: PositionTab = (host, { positionCode, holderCode }) => {
  const ofPosition = new Fetched(host, () => getPositionAttributeDetails(positionCode))
  // A vacant position has no holder code: nothing is asked, and the part is left out of the
  // drawing.
  const ofHolder = holderCode && new Fetched(host, () => getPositionCodeEmpLevelAttribute(holderCode))
  const groups = new Fetched(host, () => getPositionCodGroupHeader(positionCode))
  // Follows the id in the group header: while there is none, there is nothing to ask for, and a
  // header with another id leads to another read.
  const leave = new Following(
    host,
    () => groups.value?.leaveGroupId,
    async id => (await getPositionCodeGroupDeatils(positionCode, 'leavegroup', id)).groupDescDetails,
  )
  // The same request as for the leave group, but the rows for a calendar are in `groupDesc`, not
  // in `groupDescDetails`.
  const calendar = new Following(
    host,
    () => groups.value?.calendarGroupId,
    async id => (await getPositionCodeGroupDeatils(positionCode, 'calendargroup', id)).groupDesc,
  )
  const geo = new Fetched(host, () => getPositionCodeGeoLocation(positionCode))
  const locations = new Fetched(host, () => getPositionCodeEmployeeLocation(positionCode))
  // Leave types and weekly offs are drawn only once the header names their group, so a position
  // without a leave group has no "Leave types" fold at all.
  return () => html`
    ${part('Position attributes', ofPosition, attributeFacts)}
    ${ofHolder ? part('Employee attributes', ofHolder, attributeFacts) : nothing}
    ${fold(
      t('Groups'),
      groups.show(row =>
        facts(
          {
            'Attendance group': row.attendanceGroup,
            'Leave group': row.leaveGroup,
            'Calendar group': row.calendarGroup,
            'Attendance modes': row.attendanceModes,
          },
          { missing: '-', isInPairs: true },
        ),
      ),
    )}
    ${groups.value?.leaveGroupId ? part('Leave types', leave, leaveTypes) : nothing}
    ${groups.value?.calendarGroupId ? part('Weekly offs', calendar, weeklyOffs) : nothing}
    ${part('Geo-location', geo, places)} ${part('Employee locations', locations, places)}`
}
