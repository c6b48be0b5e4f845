/*
 * Builds the pieces that ticket screens share: the status badge, the attachment field, the list of
 * stored documents, the success message and the picker for a category with its sub-category. The
 * picker keeps no state of its own: it reads and writes the caller's form and searches a master
 * list that the caller has fetched. The second field depends on the first, so a change of category
 * clears the sub-category.
 */
import { photosAndDocuments } from '#device/chosenFiles'
import { alert } from '#frame/popups'
import { type AnyView, html, nothing, t } from '#frame/view'
import { Attachments, attachmentRow } from '#ui/attachments'
import { badge } from '#ui/badge'
import { fileNameIn, viewDocument } from '#ui/documents'
import type { Form } from '#ui/form'
import { icon } from '#ui/icon'
import { searchField } from '#ui/searchList'
import { emptyState, type Fetched, failedLine, nothingToChoose } from '#ui/states'
import { type ElvoraDocuments, type ListedTicket, uploadFile } from './elvora.server'
import type { ElvoraCategory, SubCategory } from './masters.server'
import { lookUp } from './rules'

/** By its word: a ticket's own reply doesn't say whether the status closes it. */
export const ticketBadge = ({ statusname }: Pick<ListedTicket, 'statusname'>) =>
  statusname
    ? badge(/^(resolve|close|complete|done)/i.test(statusname) ? 'success' : 'warning', statusname)
    : nothing

/** The files of a new ticket or a comment. */
export const filesOf = (host: AnyView) =>
  new Attachments(host, uploadFile, {
    limit: 5,
    takes: { endings: photosAndDocuments },
    hint: t('Document or photo'),
  })

/**
 * A document without a name goes by the one in its address, and the viewer gets that same name.
 */
export const documentList = (documents: ElvoraDocuments) =>
  documents.length
    ? html`<div class="stack my-1">
        ${documents.map(({ docname, docurl }) => {
          const name = docname || fileNameIn(docurl)
          return attachmentRow({ name, open: () => viewDocument(docurl, name) })
        })}
      </div>`
    : nothing

/**
 * The message is translated here, so callers pass the untranslated text.
 */
export const tellTicketDone = (message: string) =>
  alert({ title: t('Success'), message: t(message), icon: icon('check-lg'), isSuccess: true })

export interface PickedCategory {
  category: ElvoraCategory | undefined
  subCategory: SubCategory | undefined
}

/**
 * Both keys are present though undefined, as the interface demands.
 */
export const noCategory: PickedCategory = { category: undefined, subCategory: undefined }

/**
 * The rows are already in memory, so searching from the first moment, even with an empty text,
 * costs no request.
 */
const atOnce = { leastLength: 0, delay: 0 }

/** A category and one of its sub-categories, each found by typing. */
export function categoryPicker(
  master: Fetched<ElvoraCategory[] | undefined>,
  form: Pick<Form<PickedCategory>, 'values' | 'bind' | 'set'>,
) {
  const { category } = form.values
  // Only a loaded, empty master ends here. While its value is undefined the comparison is false,
  // and both fields are drawn, the first one disabled.
  if (master.value?.length === 0) return emptyState(nothingToChoose(t('No categories to choose from')))
  return html`
    ${failedLine(master, t('The categories did not load'))}
    ${searchField<ElvoraCategory>({
      label: t('Category'),
      choices: async text => lookUp(master.value ?? [], text),
      isDisabled: !master.value,
      ...atOnce,
      ...form.bind('category', () => form.set({ subCategory: undefined })),
    })}
    ${
      category && !category.subCategories.length
        ? html`<p class="box">${t('This category has no sub-categories.')}</p>`
        : searchField<SubCategory>({
            label: t('Sub-category'),
            choices: async text => lookUp(category?.subCategories ?? [], text),
            isDisabled: !category,
            ...atOnce,
            ...form.bind('subCategory'),
          })
    }`
}
