/*
 * Holds the form of one proof entry together with its two attachment fields, for a host view that
 * renders and saves it. The host calls start() with a shape, and with an entry when a stored one
 * is edited; show() then draws the fields and saveInvestmentEntry() checks and sends them. The
 * documents live in the attachments, outside the form's values, and are joined to them for the
 * check and for the sending.
 */
import { toastrMessage } from '#frame/toast'
import { type AnyView, html, nothing, t } from '#frame/view'
import type { Attachments } from '#ui/attachments'
import { tick } from '#ui/field'
import { Form } from '#ui/form'
import { landlordInputs } from '../payeeInputs'
import type { ProofEntry } from '../records'
import { addressAttachment, proofAttachment, proofFile } from './documents'
import { proofFaults } from './faults'
import { askToFlag } from './flag'
import { proofInputs } from './inputs'
import { regimeAllows } from './openProof'
import { saveProofEntry, updateProofEntry } from './proofs.server'
import type { Shape } from './shape'
import { emptyProof, type ProofDocuments, type ProofValues, proofEntryOf, proofValues } from './values'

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
export class ProofEditor {
  /**
   * Without a shape there is nothing to draw, and the check reports only the missing type.
   */
  shape?: Shape
  /** The stored entry that is being edited. */
  entry?: ProofEntry
  readonly #form: Form<ProofValues>
  readonly #proof: Attachments<string>
  readonly #address: Attachments<string>

  constructor(host: AnyView) {
    this.#proof = proofAttachment(host)
    this.#address = addressAttachment(host)
    // The callback reads the shape and the documents when a check runs, not when the form is
    // built, so one form serves every entry that start() puts into it.
    this.#form = new Form(host, emptyProof, values =>
      this.shape
        ? proofFaults(this.shape, values, this.#documents)
        : { type: 'Please select an investment type.' },
    )
  }

  /** Starts anew: nothing of the form before stays. */
  start(shape?: Shape, entry?: ProofEntry) {
    this.shape = shape
    this.entry = entry
    // Resetting the form doesn't touch the attachments, so they are set separately. Without an
    // entry or a path they become empty, which removes the documents of the entry before.
    this.#form.reset(shape ? proofValues(shape, entry) : emptyProof)
    this.#proof.set(proofFile(entry?.File_Path))
    this.#address.set(proofFile(entry?.RentedAddressPath))
  }

  /** True once the service has the entry. */
  async saveInvestmentEntry() {
    // Taken once, so a start() during the sending changes neither the entry that is written nor
    // the message that follows.
    const { shape, entry } = this
    // The order matters: the refusal of the regime is told first, and the check runs before the
    // shape is tested, so that a missing type is marked at its field.
    if (!regimeAllows(shape?.section) || !this.#form.check() || !shape) return false
    await this.#form.send(values => {
      const fields = proofEntryOf(shape, values, this.#documents)
      return entry ? updateProofEntry(entry, fields) : saveProofEntry(fields)
    })
    // Reached only when the sending succeeds; if it rejects, there is neither a message nor a
    // true.
    toastrMessage({ type: 'success', message: entry ? t('Proof updated') : t('Proof saved') })
    return true
  }

  /** Of the field that chooses the type, which isn't of this form. */
  get typeMark() {
    return { isRequired: true, ...this.#form.mark('type') }
  }

  get #documents(): ProofDocuments {
    // Only the first document of each field counts, and an empty text stands for none, which the
    // rules treat as missing.
    return { proof: this.#proof.data[0] ?? '', address: this.#address.data[0] ?? '' }
  }

  /**
   * Switching off asks nothing. Switching on waits for the answer, and a refusal leaves the flag
   * false.
   */
  #flag = async (isOn: boolean) => this.#form.set({ IsFlagged: isOn && (await askToFlag()) })

  show() {
    const { shape } = this
    const form = this.#form
    if (!shape) return nothing
    return html`
      ${proofInputs(form, shape)}
      ${
        shape.kind === 'rent'
          ? html`${landlordInputs(name => form.bind(name), t('Address of the rented property'))}
            ${named(t('Address proof'), this.#address, { isRequired: true, ...form.mark('addressProof') })}`
          : nothing
      }
      ${named(t('Proof document'), this.#proof, { isRequired: !form.values.IsFlagged, ...form.mark('proof') })}
      ${tick({ label: t('Flag: the proof falls on a later date'), isOn: form.values.IsFlagged, onChange: this.#flag })}`
  }
}
