/*
 * Runs the form in which one nominee is entered or changed, and turns its answers into the nominee
 * to list. Opening it clears the chosen member and the known details; choosing a member then sets
 * off a request whose answer fills the form without overwriting what was typed. The list of
 * nominees belongs to the caller and is read afresh through a function, while the form holds just
 * a place in it. `entered` hands the result back and leaves the listing to the caller.
 */
import { settings } from '#base/settings'
import { stays } from '#frame/unsent'
import { type AnyView, html, t } from '#frame/view'
import { Following } from '#ui/following'
import { failedLine } from '#ui/states'
import { ProfileAnswers, type Questions } from '../../form/answers'
import {
  type FieldConfig,
  isProfileFieldShown,
  isSame,
  type ProfileStoredRecord,
  type ProfileValues,
  profileRecord,
} from '../../form/fields'
import { emptiedValues } from '../../form/keyValue'
import { dropDownMaster } from '../../form/masters'
import { type FormKind, ProfileForm } from '../../form/profileForm'
import { wording } from '../wording'
import { getNominationFamilyDetailsById, maritalStatuses, type Nominee } from './nominations.server'
import {
  camelCase,
  checkIsUserUpdateData,
  enteredNominee,
  isGuardian,
  isNominated,
  nomineeRules,
  relationField,
  statusField,
} from './nomineeRules'

const relations = dropDownMaster(relationField, { namesEmployee: true })

/** What belongs to the nomination, and so stays when another member is chosen. */
const ofNomination = [relationField, 'NominationType', 'Share', 'Place']

/**
 * Address, for example, is about the member and is refilled with each choice; Share is not and
 * stays.
 */
const isAboutMember = ({ fieldCode }: FieldConfig) => !ofNomination.some(code => isSame(code, fieldCode))

interface Given {
  configured: FieldConfig[]
  nominees: Nominee[]
  /** The employee's, which holds for every nominee; '' where it isn't known. */
  maritalStatus: string
}

/** The form for one nominee, new or listed. */
export class NomineeForm {
  isOpen = false
  /** The place in the list of the nominee that is being changed. */
  #index?: number
  /**
   * A function and not a value, because the list and the marital status can change while the form
   * lives.
   */
  readonly #given: () => Given
  readonly #form: ProfileForm
  readonly #member: Following<string, void>
  /** The member whom the user has chosen since the form opened. */
  #chosen = ''
  /** What the company's record says of that member. */
  #known: ProfileValues = {}

  constructor(host: AnyView, given: () => Given) {
    this.#given = given
    this.#form = new ProfileForm(host, () => this.#questions(), { isEager: true })
    this.#member = new Following(
      host,
      () => this.#chosen,
      async (id, signal) => {
        // An answer for a member who is no longer the chosen one is dropped, or it would fill the
        // form with the wrong person's details.
        const details = await getNominationFamilyDetailsById(id)
        if (details && !signal.aborted) this.#setSelectedNomineeDetails(details)
      },
    )
    stays<{ index?: number; chosen: string }>(host, 'nominee', {
      // Nothing is kept for a closed form. The nominee is kept as a place in the list, since an
      // index can be stored and found again where an object's identity cannot.
      get: () => (this.isOpen ? { index: this.#index, chosen: this.#chosen } : undefined),
      set: ({ index, chosen }) => {
        this.isOpen = true
        this.#index = index
        this.#chosen = chosen
      },
    })
  }

  /** The listed nominee that is being changed. */
  get changed(): Nominee | undefined {
    // Without an index the place is -1, which yields undefined: the nominee is new.
    return this.#given().nominees[this.#index ?? -1]
  }

  get #fields() {
    // Made mandatory whatever the configuration says. The guardian's fields are hidden for an
    // adult by a rule of their own.
    const isNeeded = (field: FieldConfig) => isGuardian(field) || isSame(field.fieldCode, relationField)
    return this.#given()
      .configured.filter(isProfileFieldShown)
      .map(field => (isNeeded(field) ? { ...field, mandatoryFlag: true } : field))
  }

  get #others() {
    // Compared by identity, so the nominee being changed does not count as its own duplicate.
    return this.#given().nominees.filter(one => one !== this.changed)
  }

  #questions(): Questions & FormKind {
    const offered = {
      ...relations,
      // A new nominee is offered only members not yet listed. For a listed one all are offered,
      // and a duplicate is caught by the rule instead.
      belongs: ({ id }: { id: string }) => !this.isOpen || !!this.changed || !isNominated(this.#others, id),
    }
    return {
      fields: this.#fields,
      record: this.#recordOf(this.changed),
      given: this.#known,
      rules: nomineeRules(this.#others, {
        isNew: !this.changed,
        isRelationLocked: !!(settings.isSelvaneCustomer && this.changed),
        isStatusKnown: !!this.#given().maritalStatus,
      }),
      wording,
      storesIds: true,
      namesEmployee: true,
      documentTypes: ['JPG', 'JPEG', 'PNG', 'DOC', 'PDF'],
      masterOf({ fieldCode }) {
        if (isSame(fieldCode, relationField)) return offered
        return isSame(fieldCode, statusField) ? maritalStatuses : undefined
      },
      // Choosing another member empties the member's fields. The very first choice for a new
      // nominee empties none, so what was typed before it stays.
      empties: code =>
        isSame(code, relationField) && (this.#chosen || this.changed)
          ? this.#fields.filter(isAboutMember)
          : [],
      sets: (code, answers) => {
        // The member's details follow this value, so setting it is what starts the request.
        if (isSame(code, relationField)) this.#chosen = answers.value(code)
        return undefined
      },
    }
  }

  #recordOf(listed?: Nominee): ProfileStoredRecord {
    const record = profileRecord(listed?.asCame)
    // The employee's known status wins over the one stored with the nominee, so that a whole set
    // agrees.
    const nominationtype = this.#given().maritalStatus || record.values.nominationtype || ''
    const nominationrelation = listed?.nominationRelationID ?? ''
    return { ...record, values: { ...record.values, nominationtype, nominationrelation } }
  }

  /** They fill what is blank: what the user has entered stays. */
  #setSelectedNomineeDetails(record: ProfileStoredRecord) {
    const fields = this.#fields.filter(isAboutMember)
    // Reads the raw record through the same answers as the form, so that both sides are compared
    // in the same notation.
    const details = new ProfileAnswers({ fields, record }, {}, () => undefined)
    const { answers } = this.#form
    const blank = emptiedValues(fields)
    // A field is taken over if the record has a value for it and the form's is blank or already
    // equal. With 'Camp' typed as the address, the address is left out and a blank birth date is
    // filled.
    const known = fields.filter(
      ({ fieldCode }) =>
        details.stored(fieldCode) &&
        [blank[fieldCode], details.value(fieldCode)].includes(answers.value(fieldCode)),
    )
    this.#known = Object.fromEntries(known.map(({ fieldCode }) => [fieldCode, details.value(fieldCode)]))
    this.#form.set(this.#known)
  }

  open(changed?: Nominee) {
    this.#start(true, changed)
  }

  close() {
    this.#start(false)
  }

  #start(isOpen: boolean, changed?: Nominee) {
    this.isOpen = isOpen
    // Undefined for a new nominee. A given one must be the very object from the list, as it is
    // looked up by identity.
    this.#index = changed && this.#given().nominees.indexOf(changed)
    this.#chosen = ''
    this.#known = {}
    // Last, because the form's record depends on the index and the details set above.
    this.#form.reset()
  }

  /** The nominee to list. Nothing where something is wrong, which is told. */
  async entered(): Promise<Nominee | undefined> {
    // Details still under way may fill mandatory fields, so they are awaited before the check. The
    // form can be closed meanwhile, hence the test of `isOpen` after it.
    if (this.#member.isLoading) await this.#member.answer()
    if (!this.isOpen || !this.#form.check()) return undefined
    const { answers, changes } = this.#form
    // Returning the same object tells the caller that nothing has changed.
    if (settings.isSelvaneCustomer && this.changed && checkIsUserUpdateData(changes, answers))
      return this.changed

    const { configured } = this.#given()
    const unshown = configured.filter(field => !isProfileFieldShown(field))
    // The old nomination's values carry over only if the member is still the same; another member
    // must not inherit them.
    const isSameMember = this.changed?.nominationRelationID === answers.value(relationField)
    // Who was chosen anew has the details of the company's record.
    const isReplaced = (name: string) => Object.keys(this.#known).some(code => isSame(code, name))
    const listed = Object.entries((isSameMember && this.changed?.asCame) || {})
    // Later entries win: unshown fields start as '', then take the listed nominee's value where
    // there is one, except for those just filled from the company's record.
    return enteredNominee(answers, {
      ...Object.fromEntries(unshown.map(({ fieldCode }) => [camelCase(fieldCode), ''])),
      ...Object.fromEntries(listed.filter(([name]) => !isReplaced(name))),
    })
  }

  show() {
    return html`${failedLine(this.#member, t("The member's details did not load"))} ${this.#form.show()}`
  }

  /** A listed nominee, to read. */
  read(listed: Nominee) {
    return this.#form.read(this.#recordOf(listed))
  }
}
