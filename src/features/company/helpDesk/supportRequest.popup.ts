import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import { loading } from '#frame/loader'
import { toastrMessage } from '#frame/toast'
import { html, t, View } from '#frame/view'
import { isAborted } from '#server/errors'
import { type Id, isSameId } from '#server/read'
import { quiet } from '#server/servers'
import { getHelpDeskRules } from '#session/employee'
import { select } from '#ui/choices'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { failedLine } from '#ui/states'
import {
  getCallOwner,
  getCombinationIDForCallowner,
  getHelpDeskCategories,
  type HelpCategory,
  raiseHelpDeskRequest,
} from './helpDesk.server'
import { priorityChoices, requestPicture } from './parts'

/** No failed look-up keeps a request from the help desk. */
const orZero = (lookUp: Promise<string | number>) =>
  lookUp.then(String, error => (isAborted(error) ? Promise.reject(error) : '0'))

async function callOwnerOf(subcategoryId: Id) {
  const found = await orZero(getCallOwner(subcategoryId, quiet))
  return settings.isSelvaneCustomer ? orZero(getCombinationIDForCallowner(subcategoryId, found)) : found
}

const ownRules = async () => sessionVars.combinationId ?? getHelpDeskRules()

export default class SupportRequest extends View<unknown, boolean> {
  private categories = new Following(this, () => true, getHelpDeskCategories)
  private picture = requestPicture(this)
  private form = new Form(
    this,
    { categoryId: '', subcategoryId: '', priorityId: '2', subject: '', message: '' },
    ({ subcategoryId, subject, message }) => ({
      categoryId: !this.category && this.categories.value?.length !== 0 && 'Please select a category.',
      subcategoryId: !subcategoryId && this.category?.subcategories.length && 'Please select a sub-category.',
      subject: !subject.trim() && 'Please enter a subject.',
      message: !message.trim() && 'Please describe your request.',
    }),
  )

  private get category(): HelpCategory | undefined {
    return this.categories.value?.find(({ value }) => isSameId(value, this.form.values.categoryId))
  }

  private sendRequest = async () => {
    await this.categories.answer()
    await this.form.send(async values => {
      const { category } = this
      const chosen = category?.subcategories.find(({ value }) => isSameId(value, values.subcategoryId))
      const subcategoryId = chosen?.value ?? values.subcategoryId
      const [AttributeComboID, CallOwnerComboID] = await Promise.all([
        orZero(ownRules()),
        callOwnerOf(subcategoryId),
      ]).finally(loading())
      return raiseHelpDeskRequest({
        ...values,
        categoryId: category?.value ?? '',
        subcategoryId,
        subject: values.subject.trim(),
        message: values.message.trim(),
        relatedDocName: this.picture.data[0] ?? '',
        AttributeComboID,
        CallOwnerComboID,
      })
    })
    toastrMessage({ type: 'success', message: t('Your request has been sent.') })
    this.close(true)
  }

  override render() {
    const { form, category } = this
    return sheet(this, {
      title: t('New request'),
      body: html`
        ${failedLine(this.categories, t('The categories did not load'))}
        ${select({
          label: t('Category'),
          empty: t('Select'),
          choices: this.categories.value ?? [],
          ...form.bind('categoryId', () => form.set({ subcategoryId: '' })),
        })}
        ${select({
          label: t('Sub-category'),
          empty: t('Select'),
          choices: category?.subcategories ?? [],
          isDisabled: !category,
          ...form.bind('subcategoryId'),
        })}
        ${select({ label: t('Priority'), choices: priorityChoices(), ...form.bind('priorityId') })}
        ${field({ label: t('Subject'), ...form.bind('subject') })}
        ${field({ label: t('Your request'), type: 'textarea', ...form.bind('message') })}
        ${this.picture.show()}`,
      foot: html`<button class="btn btn-primary w-100">${t('Send request')}</button>`,
      onSubmit: this.sendRequest,
    })
  }
}
