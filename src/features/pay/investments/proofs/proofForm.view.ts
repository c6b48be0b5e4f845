/*
 * Renders the form of one proof entry as a view of its own, including the field that chooses the
 * investment type. The type isn't kept here: a choice goes to the parent through onType, and the
 * parent passes the matching shape back as an option. Values and documents are filled in when the
 * view is first connected, then checked and sent on submit, and onSaved tells the parent that the
 * entry is stored.
 */
import { toastrMessage } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import type { Attachments } from '#ui/attachments'
import { field, tick } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { searchField } from '#ui/searchList'
import { landlordInputs } from '../payeeInputs'
import type { ProofEntry } from '../records'
import { addressAttachment, proofAttachment, proofFile } from './documents'
import { proofFaults } from './faults'
import { askToFlag } from './flag'
import { proofInputs } from './inputs'
import { regimeAllows } from './openProof'
import { saveProofEntry, updateProofEntry } from './proofs.server'
import type { Shape } from './shape'
import { emptyProof, type ProofDocuments, proofEntryOf, proofValues } from './values'

interface Options {
  /** Missing while no type is chosen. */
  shape?: Shape
  /** The stored entry that is being edited. */
  entry?: ProofEntry
  /**
   * The value goes back to onType as the id, the label as the name.
   */
  choices: { value: string; label: string; detail?: string }[]
  onType: (id: string, name: string) => unknown
  onNoType: () => unknown
  onSaved: () => unknown
}

/** A document with its name above it: the button that names it goes with the upload. */
const named = (
  name: string,
  document: Attachments<string>,
  mark: Parameters<typeof document.show>[0],
) => html`<div role="group" aria-label=${name}>
  ${document.list.length ? html`<small class="d-block mb-1 text-secondary" aria-hidden="true">${name}</small>` : nothing}
  ${document.show(mark)}
</div>`

/** The form of one proof entry, new or stored, with its documents. */
export default class ProofForm extends View<Options> {
  private proof = proofAttachment(this)
  private address = addressAttachment(this)
  /**
   * The options and documents are read at each check, so the rules follow the current shape.
   * Without one, the missing type is the only fault.
   */
  private form = new Form(this, emptyProof, values => {
    const { shape } = this.options
    return shape ? proofFaults(shape, values, this.documents) : { type: 'Please select an investment type.' }
  })

  override connectedCallback() {
    const { shape, entry } = this.options
    // Filled once, before the first update, so attaching the same element again keeps what the
    // user has typed. A shape or entry that arrives later doesn't refill the fields, so the parent
    // needs a new element for it.
    if (!this.hasUpdated && shape) {
      this.form.reset(proofValues(shape, entry))
      this.proof.set(proofFile(entry?.File_Path))
      this.address.set(proofFile(entry?.RentedAddressPath))
    }
    // Comes after the filling, so the first render already has the values of the entry.
    super.connectedCallback()
  }

  private get documents(): ProofDocuments {
    // The first document of each field is the one that is checked and saved; an empty text means
    // that there is none.
    return { proof: this.proof.data[0] ?? '', address: this.address.data[0] ?? '' }
  }

  private save = async () => {
    // Read before the sending, so options that change meanwhile don't affect this save.
    const { shape, entry, onSaved } = this.options
    // The check stands before the test of the shape: submitting without a type has to mark the
    // type field, not end silently.
    if (!regimeAllows(shape?.section) || !this.form.check() || !shape) return
    await this.form.send(values => {
      const fields = proofEntryOf(shape, values, this.documents)
      return entry ? updateProofEntry(entry, fields) : saveProofEntry(fields)
    })
    toastrMessage({ type: 'success', message: entry ? t('Proof updated') : t('Proof saved') })
    // Last, because the parent may leave the form now. A sending that rejects doesn't get here,
    // and the form keeps its values for another try.
    onSaved()
  }

  /**
   * The question is asked only when the flag goes on; declining it sets the flag to false.
   */
  private flag = async (isOn: boolean) => this.form.set({ IsFlagged: isOn && (await askToFlag()) })

  private typeField() {
    const { shape, choices, onType, onNoType } = this.options
    const common = { isRequired: true, ...this.form.mark('type'), label: t('Investment type') }
    // The field has two states. Without a shape the user searches among the choices; with one the
    // chosen type is shown read-only, and its button calls onNoType.
    if (!shape)
      return searchField({
        ...common,
        choices,
        value: undefined,
        // The search can also report that nothing is chosen, and the parent isn't called then.
        onChange: choice => choice && onType(choice.value, choice.label),
      })
    const button = {
      label: t('Choose another type'),
      icon: html`<i class="bi bi-x-lg"></i>`,
      onClick: onNoType,
    }
    return field({ ...common, value: shape.type.InvestmentDesc, isReadonly: true, button })
  }

  private inputs(shape: Shape) {
    const { form } = this
    return html`
      ${proofInputs(form, shape)}
      ${
        shape.kind === 'rent'
          ? html`${landlordInputs(name => form.bind(name))}
            ${named(t('Address proof'), this.address, { isRequired: true, ...form.mark('addressProof') })}`
          : nothing
      }
      ${named(t('Proof document'), this.proof, { isRequired: !form.values.IsFlagged, ...form.mark('proof') })}
      ${tick({ label: t('Flag: the proof falls on a later date'), isOn: form.values.IsFlagged, onChange: this.flag })}`
  }

  override render() {
    const { shape } = this.options
    // The id lets a submit button that stands outside the form refer to it.
    return html`<form class="card card-body form" id="proofForm" novalidate @submit=${submitting(this.save)}>
      ${this.typeField()} ${shape ? this.inputs(shape) : nothing}
    </form>`
  }
}
