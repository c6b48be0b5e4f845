/*
 * Offers a searchable list of employees and reports the code of the one tapped. The host supplies
 * the question without its search text; the list adds what was typed and fetches the employees
 * with it. Typing asks the host to update, and the host draws both parts through show.
 */
import { dotted } from '#base/lines'
import { type AnyView, html, t } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { FollowingList } from '#ui/followingList'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import { TypedSearch } from '#ui/typedSearch'
import {
  getESeparationEmployees,
  type SeparatedEmployee,
  type SeparationQuestion,
  separationsPageSize,
} from './separation.server'

/** Employees to search and to pick one of. */
export class EmployeeList {
  readonly #search: TypedSearch
  readonly #list: FollowingList<SeparationQuestion, SeparatedEmployee>

  constructor(host: AnyView, question: () => Omit<SeparationQuestion, 'searchText'> | undefined) {
    this.#search = new TypedSearch(host, () => host.requestUpdate())
    // The text is read at each call, so the question follows the typing. If the host has no
    // question yet, undefined is passed on instead of a question made of search text alone.
    const asked = () => {
      const own = question()
      return own && { ...own, searchText: this.#search.text }
    }
    this.#list = new FollowingList(host, asked, getESeparationEmployees, {
      size: separationsPageSize,
      first: 1,
    })
  }

  /**
   * The code is trimmed for display and for onPick, because it may come padded, while the list's
   * key keeps it as it came. When nothing is found, the hint suggests another word only if one was
   * typed; otherwise it is the caller's whatComes.
   */
  show(onPick: (code: string) => void, whatComes: string) {
    const text = this.#search.text ? t('Try another word.') : whatComes
    return html`${this.#search.show(t('Search by name or code'))}
    ${this.#list.show(
      ({ empCode, employeeName, employeePhoto, designation, status }) => html`<button
        class="list-group-item list-group-item-action"
        @click=${() => onPick(empCode.trim())}
      >
        ${avatar(employeeName, faceOf(empCode, employeePhoto))}
        <span><b>${employeeName}</b><small>${dotted(empCode.trim(), designation)}</small></span>
        ${decisionBadge(status)}<i class="bi bi-chevron-right"></i>
      </button>`,
      {
        keyOf: ({ empCode }) => empCode,
        empty: { icon: icon('people'), title: t('No employees found'), text },
      },
    )}`
  }
}
