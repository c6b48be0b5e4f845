import { formatDate, readDate } from '#base/dates'
import { type AnyView, html, type TemplateResult, t } from '#frame/view'
import { FollowingList } from '#ui/followingList'
import type { Page } from '#ui/paged'
import { avatar } from '#ui/person'
import { cdsPageSize } from './appraisalService'

export const searching = { leastLength: 3 }

export const dataNotFound = () => ({ title: t('Data not found') })

/** Role appraisal opens on the latest year, which may have no result yet. */
export const noResult = () => ({ ...dataNotFound(), text: t('For an earlier year, choose it above.') })

/** A list of the chosen year that comes page by page, and starts again when its question changes. */
export class AppraisalList<Question, Row> extends FollowingList<Question, Row> {
  constructor(
    host: AnyView,
    question: () => Question | false | undefined,
    fetch: (question: Question, index: number) => Promise<Page<Row>>,
  ) {
    super(host, question, fetch, { size: cdsPageSize, first: 1 })
  }

  /** `hint` says where else to look when there are none. */
  cards(card: (row: Row) => TemplateResult, hint?: string) {
    return this.show(card, { empty: { ...dataNotFound(), text: hint }, className: 'stack' })
  }

  /** Gets the rows anew where a popup has changed something; the user stays at theirs. */
  async after(popup: Promise<boolean | undefined>) {
    if (await popup) await this.refresh()
  }
}

export const between = (from: string, to: string, joint = '-') =>
  [from, to].filter(Boolean).join(`\u00a0${joint} `)

export const twoDigitDay = (day?: string) =>
  formatDate(readDate(day), { day: '2-digit', month: 'short', year: 'numeric' })

export const periodText = (from?: string, to?: string, joint?: string) =>
  between(twoDigitDay(from), twoDigitDay(to), joint)

export interface RoleHolder {
  employeeName: string
  employeeCode: string
  employeePhoto: string
}

/** The head of the card of somebody else's role. */
export const holderHead = ({ employeeName, employeeCode, employeePhoto }: RoleHolder, role: string) => ({
  picture: avatar(employeeName, employeePhoto),
  title: employeeName,
  detail: employeeCode,
  label: `${employeeName}, ${role}`,
})

/** The head of the card of one's own role. */
export const ownHead = (role: string, from?: string, to?: string) => ({
  picture: html`<span class="icon"><i class="bi bi-briefcase"></i></span>`,
  title: role || '-',
  detail: periodText(from, to),
})
