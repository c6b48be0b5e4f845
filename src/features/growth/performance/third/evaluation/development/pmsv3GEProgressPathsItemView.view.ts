/*
 * Shows one question with yes and no, holds the answer in a `Form` and sends it on Save. `init`
 * fills the form from the given path. From then on `needsRemark` decides by the current answer
 * whether a remark is drawn, checked and sent.
 */
import { html, nothing, t, View } from '#frame/view'
import { radios } from '#ui/choices'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { isReadOnly } from '../../../shared/container'
import type { OpenSheet } from '../../openSheet'
import { entryName } from '../unsavedEntries'
import { type ProgressPath, saveProgressPath } from './development.server'

/** One question about an employee's promotion: yes or no, and a remark where the answer asks for one. */
export default class PromotionQuestion extends View<{ sheet: OpenSheet; path: ProgressPath }> {
  /**
   * An answer of `false` is complete; only `undefined` means unanswered, hence the comparison
   * instead of a test for truth.
   */
  private form = new Form<Pick<ProgressPath, 'promotionFlag' | 'remark'>>(
    this,
    { promotionFlag: undefined, remark: '' },
    ({ promotionFlag, remark }) => ({
      promotionFlag: promotionFlag === undefined && 'Please answer this question.',
      remark: this.needsRemark && !remark.trim() && 'Please enter a remark',
    }),
    { keepAs: () => this.name },
  )

  override init() {
    const { promotionFlag, remark } = this.options.path
    this.form.reset({ promotionFlag, remark })
  }

  /** A sheet that was sent shows what was saved. */
  private get name(): string | undefined {
    const { sheet, path } = this.options
    return isReadOnly(sheet) ? undefined : entryName('progress_path', sheet, path.promotionMasterId)
  }

  /**
   * With `isMandOnYes` set and `isMandOnNo` not, yes gives true and no gives false. Before there
   * is an answer it is false, so the remark stays hidden.
   */
  private get needsRemark(): boolean {
    const { isMandOnYes, isMandOnNo } = this.options.path
    const { promotionFlag } = this.form.values
    return promotionFlag !== undefined && (promotionFlag ? isMandOnYes : isMandOnNo)
  }

  /**
   * Nothing clears the remark when the answer changes. One typed under yes is still in the form
   * after a switch to no, so it is sent as empty where none is asked for.
   */
  private save = async () => {
    const { sheet, path } = this.options
    await this.form.send(({ promotionFlag, remark }) =>
      saveProgressPath(sheet, {
        promotionMasterId: path.promotionMasterId,
        promotionFlag,
        remark: this.needsRemark ? remark : '',
      }),
    )
  }

  override render() {
    const { sheet, path } = this.options
    const isDisabled = isReadOnly(sheet)
    const choices = [
      { value: true, label: t('Yes') },
      { value: false, label: t('No') },
    ]
    // Only its own button asks for it: the evaluation is submitted without.
    const answer = { ...this.form.bind('promotionFlag'), isRequired: false }
    return html`<form class="card card-body form" aria-label=${path.question} novalidate @submit=${submitting(this.save)}>
      ${radios<boolean>({ label: path.question, choices, isInline: true, isDisabled, ...answer })}
      ${this.needsRemark ? field({ label: t('Remark'), type: 'textarea', isDisabled, ...this.form.bind('remark') }) : nothing}
      ${isDisabled ? nothing : html`<button class="btn btn-light">${t('Save')}</button>`}
    </form>`
  }
}
