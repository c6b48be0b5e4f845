import { type AnyView, html, nothing, t } from '#frame/view'
import { isAborted } from '#server/errors'
import { insist } from '#server/insist'
import type { Id } from '#server/read'
import { quiet } from '#server/servers'
import { field } from '#ui/field'
import { section } from '#ui/section'
import { Fetched, failedLine } from '#ui/states'
import { isReadOnly } from '../../shared/container'
import { stepComment } from '../../shared/stepComment'
import { isMatrix, type OpenSheet } from '../openSheet'
import { commentList, type ListedComment } from './commentList'
import {
  addMatrixGoalComment,
  deleteMatrixGoalComment,
  getMatrixGoalsComments,
  wholeSheet,
} from './comments.server'

/** A sheet's overall comments, and the box for the one that goes with the user's next step. */
export class OverallComments {
  readonly #form
  readonly #sheet?: OpenSheet
  readonly #ofMatrix

  /** A page that has a form for the step's comment already gives it. */
  constructor(host: AnyView, sheet: OpenSheet | undefined, form = stepComment(host, sheet)) {
    this.#form = form
    this.#sheet = sheet
    this.#ofMatrix = new Fetched(host, async () =>
      sheet && isMatrix(sheet) ? getMatrixGoalsComments(sheet, wholeSheet) : undefined,
    )
  }

  get text() {
    return this.#form.values.text
  }

  /** As if it had been typed into the box. */
  write(text: string) {
    this.#form.set({ text })
  }

  /** Runs the step that takes the comment along; an empty box gives none. */
  sendWith(step: (comment?: string) => Promise<string>) {
    return this.#form.send(({ text }) => step(text.trim() ? text : undefined))
  }

  /** Runs a step of a matrix sheet. Its comment is stored after it. */
  async sendAfter<T>(step: () => Promise<T>) {
    const answer = await step()
    await this.#addMatrixOverallComment()
    return answer
  }

  /** The step is done by then: the user may give the comment up. */
  async #addMatrixOverallComment() {
    const sheet = this.#sheet
    if (!sheet || !this.#form.values.text.trim()) return
    const add = ({ text }: { text: string }) =>
      insist(() => addMatrixGoalComment(sheet, wholeSheet, text, quiet), 'Error in add comment')
    await this.#form.send(add).catch(error => {
      if (!isAborted(error)) throw error
    })
  }

  #deleteOverallComment = async (id: Id) => {
    await deleteMatrixGoalComment(id)
    await this.#ofMatrix.load()
  }

  #list(sheet: OpenSheet, own: ListedComment[]) {
    if (!isMatrix(sheet)) return sheet.config ? commentList(own) : nothing
    const { value, error } = this.#ofMatrix
    if (error) return failedLine(this.#ofMatrix, t('The comments did not load'))
    return value ? commentList(value, isReadOnly(sheet) ? undefined : this.#deleteOverallComment) : nothing
  }

  /** `comments` are those that came with a sheet that is no matrix. */
  show({ comments = [], isDisabled }: { comments?: ListedComment[]; isDisabled?: boolean } = {}) {
    const sheet = this.#sheet
    if (!sheet) return nothing
    const box = field({
      label: t('Overall comment'),
      type: 'textarea',
      isDisabled,
      ...this.#form.bind('text'),
    })
    return section(
      { title: t('Comments') },
      html`<div class="card">
        <div class="card-body form">${this.#list(sheet, comments)} ${isReadOnly(sheet) ? nothing : box}</div>
      </div>`,
    )
  }
}
