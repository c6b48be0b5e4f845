/*
 * Lets the user pick people from the whole sheet, step through its days and give those picked one
 * status. The picks live in `selectedEmp` by code and outlast a change of day, while `canMark`
 * decides anew on each drawing who can be marked on the day on show. `markChosen` hands the people
 * to a second popup, which works out the days and calls back `send` to store them. Only when that
 * popup reports success are the picks dropped.
 */
import { live } from 'lit/directives/live.js'
import { holding } from '#base/plainText'
import { askBeforeLoss } from '#frame/entered'
import { showSecondPopup } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { stays } from '#frame/unsent'
import { html, nothing, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { dayStepper } from '#ui/dayStepper'
import { tick } from '#ui/field'
import { Form } from '#ui/form'
import { longList } from '#ui/longList'
import { avatar } from '#ui/person'
import { searchBox } from '#ui/searchBox'
import { sheet } from '#ui/sheet'
import { emptyState, Fetched } from '#ui/states'
import { lockNotice, markBadge, markChoices, peopleText } from './parts'
import { AttendanceSheet, codeOf, meaningOf, sheetPhoto } from './sheet'
import {
  type AttendanceRow,
  type AttendanceSheetMark,
  type LegendEntry,
  oasMarkAttendance,
} from './sheet.server'

interface Options {
  /** The day that is shown first, YYYY-MM-DD. */
  date: string
  /** How many employees the sheet has. */
  empcount: number
  search: string
}

/** Gives a status to chosen people. */
export default class AttendanceMark extends View<Options> {
  private sheet = new AttendanceSheet(this)
  /**
   * One page as large as the sheet and no search text: everybody comes at once, and `list` then
   * narrows them down on the spot as the user types.
   */
  private people = new Fetched<AttendanceRow[]>(this, () => this.sheet.search('', 1, this.options.empcount))
  @state() private text = ''
  /** The codes of those who are picked, whether the day on show lets them be marked or not. */
  @state() private selectedEmp: ReadonlySet<string> = new Set()
  /**
   * An empty status means that the user has not chosen one; the `status` getter then supplies the
   * default.
   */
  private marks = new Form(this, { weekoff: false, leave: false, status: '' }, undefined, { isSearch: true })

  override connectedCallback() {
    // Set ahead of `stays`, so that the date of a restored draft replaces this one and not the
    // other way round.
    this.sheet.date = this.options.date
    // Lit sets `hasUpdated` after the first drawing. An element that is attached again thus keeps
    // its typed text and does not register its draft twice.
    if (!this.hasUpdated) {
      this.text = this.options.search
      stays(this, 'marks', {
        as: () => 'attendance marks',
        isEntered: true,
        get: () => {
          const { selectedEmp, marks, sheet } = this
          // Ticks or a status without anybody picked are not worth keeping, so there is no draft
          // then.
          return this.isUnsent ? { selectedEmp, marks: marks.values, date: sheet.date } : undefined
        },
        set: ({ selectedEmp, marks, date }) => {
          this.selectedEmp = selectedEmp
          this.marks.set(marks)
          this.sheet.date = date
        },
      })
    }
    super.connectedCallback()
  }

  override init() {
    askBeforeLoss(this, this)
  }

  get isUnsent() {
    return this.selectedEmp.size > 0
  }

  letGo() {
    // A new set, not `clear()`: Lit compares state by identity and would not notice a change
    // inside the old one.
    this.selectedEmp = new Set()
  }

  private get status() {
    // Falls back on the first status that may be given, and is undefined while there is none.
    return this.marks.values.status || this.sheet.allowedMarking[0]
  }

  private canMark(row: AttendanceRow) {
    // The form's values carry the two ticks, so ticking "Include leave" or "Include weekly offs"
    // can make more rows selectable at once.
    return this.sheet.isOpen() && this.sheet.canMark(row, this.marks.values)
  }

  private showDate(date: string) {
    this.sheet.date = date
    // The date sits in the sheet and not in a state field of this view, so the drawing is asked
    // for by hand.
    this.requestUpdate()
  }

  private selectProfile({ Emp_Code }: AttendanceRow) {
    const picked = new Set(this.selectedEmp)
    // `delete` tells whether the code was there. With A and B picked, a tap on A leaves B; another
    // tap finds no A and adds it again.
    if (!picked.delete(Emp_Code)) picked.add(Emp_Code)
    this.selectedEmp = picked
  }

  private async markChosen(people: AttendanceRow[]) {
    const { sheet, marks } = this
    const asked = { ...marks.values, status: this.status! }
    const send = async (marks: AttendanceSheetMark[]) => {
      try {
        // One day after the other: the first failure stops those that follow, but the days before
        // it stay marked. That is why the people are read again in any case.
        for (const mark of marks) await oasMarkAttendance(mark)
      } finally {
        this.people.load()
      }
    }
    // Cancelling closes the popup without a value, and the picks stay for another try.
    if (!(await showSecondPopup('markAttendancePopup', { ...asked, sheet, people, send }))) return
    this.selectedEmp = new Set()
    toastrMessage({ type: 'success', message: t('Attendance marked') })
  }

  override render() {
    const { sheet: store } = this
    const people = this.people.value ?? []
    // Picks that the day on show rules out are kept but neither counted nor sent. With 5 picked
    // and 2 of them not markable today, the button speaks of 3, while `isUnsent` still goes by all
    // 5.
    const chosen = people.filter(row => this.selectedEmp.has(row.Emp_Code) && this.canMark(row))
    return sheet(this, {
      title: t('Mark attendance'),
      body: html`
        ${dayStepper({ date: store.date, limits: store.cycle, onDate: date => this.showDate(date) })}
        ${lockNotice(store)}
        ${searchBox({
          label: t('Name or code'),
          text: this.text,
          onInput: text => {
            this.text = text
          },
        })}
        <div class="d-flex gap-4">
          ${tick({ label: t('Include weekly offs'), ...this.marks.bind('weekoff') })}
          ${tick({ label: t('Include leave'), ...this.marks.bind('leave') })}
        </div>
        ${store.legend.show(legend =>
          this.people.show(people => this.list(people, legend), {
            empty: {
              icon: html`<i class="bi bi-people"></i>`,
              title: t('Nobody found'),
              text: t('The people whose attendance you mark appear here.'),
            },
          }),
        )}`,
      foot: html`
        <div class="d-flex gap-2">
          <div class="flex-fill">
            ${select({
              label: t('Mark as'),
              choices: store.legend.value ? markChoices(store) : [],
              ...this.marks.bind('status'),
              value: this.status,
            })}
          </div>
          <button class="btn btn-primary" ?disabled=${!chosen.length} @click=${() => this.markChosen(chosen)}>
            ${t('Mark')} ${chosen.length ? peopleText(chosen.length) : nothing}
          </button>
        </div>`,
    })
  }

  private list(people: AttendanceRow[], legend: LegendEntry[]) {
    const isFound = holding(this.text)
    const found = people.filter(({ Emp_Code, EmpName }) => isFound(`${Emp_Code} ${EmpName}`))
    // Only for a search that matches none of the people. A sheet without people has its own text
    // in `render`.
    if (people.length && !found.length) return emptyState({ title: t('Nobody found') })
    return longList(found, row => this.row(row, legend), { keyOf: ({ Emp_Code }) => Emp_Code })
  }

  private row(row: AttendanceRow, legend: LegendEntry[]) {
    const { Emp_Code, EmpName } = row
    // A picked person who can't be marked today appears unticked and disabled, though the pick
    // survives. The box needs `live` because the browser ticks it by itself: Lit must compare with
    // the box's real state, not with what it drew last.
    const canMark = this.canMark(row)
    const code = codeOf(this.sheet.statusOf(row))
    return html`
      <label class="list-group-item item px-0"
        ><input
          class="form-check-input"
          type="checkbox"
          .checked=${live(canMark && this.selectedEmp.has(Emp_Code))}
          ?disabled=${!canMark}
          @change=${() => this.selectProfile(row)}
        />${avatar(EmpName, sheetPhoto(row))}<span
          ><b>${EmpName}</b><small>${Emp_Code}</small>${
            this.sheet.hasErrors(row) ? html`<small>${t('The employee’s data has errors.')}</small>` : nothing
          }</span
        >${code && markBadge(meaningOf(legend, code))}</label
      >`
  }
}
