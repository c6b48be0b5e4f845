/*
 * Offers the objectives that may stand above the edited one as radios, with "None" on top. The
 * candidates are fetched for the chosen type and then thinned and sorted by alignable. A pick is
 * kept in chosen until Save closes the popup with it, and putting it into the form is left to the
 * opener.
 */
import { html, state, t, View } from '#frame/view'
import { asGiven, isSameId } from '#server/read'
import { radios } from '#ui/choices'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import type { Okr } from '../okr.server'
import { okrTitle, ownerAndPeriod } from '../parts'
import { getAlignmentDropdownList } from './editor.server'
import { type Alignment, alignable, unaligned } from './rules'

interface Options {
  alignment: Alignment
  okrTypeId?: number
  edited?: Okr
}

/** Chooses the objective above the one in the editor. */
export default class OkrAlignmentPopupView extends View<Options, Alignment> {
  @state() private chosen?: Alignment

  private candidates = new Fetched(this, async () =>
    alignable(await getAlignmentDropdownList(this.options.okrTypeId), this.options.edited),
  )

  private choices = (candidates: Okr[]) =>
    radios({
      id: 'okrAlignment',
      label: t('Align to'),
      value: asGiven((this.chosen ?? this.options.alignment).id, [
        unaligned.id,
        ...candidates.map(({ id }) => id),
      ]),
      choices: [
        { value: unaligned.id, label: t('None') },
        ...candidates.map(okr => ({
          value: okr.id,
          label: okrTitle(okr),
          detail: html`<span class="d-block mb-2">${ownerAndPeriod(okr)}</span>`,
        })),
      ],
      onChange: id => {
        // The title goes along with the id, so the form can show it without fetching. "None" has
        // the id 0, matches no candidate and gets an empty title.
        this.chosen = { id, title: candidates.find(okr => isSameId(okr.id, id))?.shortDescription ?? '' }
      },
    })

  override render() {
    return sheet(this, {
      title: t('Alignment'),
      body: this.candidates.show(this.choices),
      foot: html`<button class="btn btn-primary w-100">${t('Save')}</button>`,
      // Stays undefined if no radio was touched, which tells the opener to leave the alignment as
      // it is.
      onSubmit: () => this.close(this.chosen),
    })
  }
}
