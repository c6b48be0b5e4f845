/*
 * Shows the employee's family members and leads into adding, editing and deleting them. Two loads
 * feed it separately: the members decide what is drawn, while the field configuration serves the
 * changes alone, so the list can still be read when the configuration fails. Changes go out with
 * the address built by `to`, and the buttons stay disabled while that is undefined. A save or
 * delete that succeeds ends in `changed`, which loads the list again and passes the news on
 * through `onSaved`.
 */
import { ageOf } from '#base/days'
import { dotted, joinNames } from '#base/lines'
import { textMessages } from '#base/texts'
import { sessionVars } from '#base/vars'
import { confirm, showPopup, tell } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { yes } from '#server/read'
import { day } from '#server/readDates'
import { badge } from '#ui/badge'
import { icon } from '#ui/icon'
import { avatar } from '#ui/person'
import { emptyState, Fetched, failedLine } from '#ui/states'
import { isProfileFieldShown, type ProfileStoredRecord } from '../../form/fields'
import { getEDFieldConfig } from '../../profile.server'
import type { SectionOptions } from '../../sectionPage'
import { rowButton } from '../rowButton'
import { type Addressed, deleteFamilyMemDetails, getFamilyDetails } from './family.server'

const nameOf = ({ values }: ProfileStoredRecord) =>
  joinNames(values.firstname, values.middlename, values.lastname) || t('Family Member')

function about({ values }: ProfileStoredRecord) {
  // `ageOf` is reached only with a date that was there and could be read. The no-break space keeps
  // the word and its number on one line.
  const born = day('DD/MM/YYYY')(values.dateofbirth)
  return dotted(
    t(values.familyrelation ?? ''),
    born && `${t('Age')}\u00a0${ageOf(born)}`,
    yes(values.isdependant) && t('Dependant'),
    yes(values.iseducationallowance) && t('Education allowance'),
  )
}

/** The employee's family members. */
export default class FamilyMembers extends View<SectionOptions> {
  private family = new Fetched(this, getFamilyDetails)
  private configuration = new Fetched(this, () =>
    getEDFieldConfig(this.options.tab.tabId, this.options.section.sectionId),
  )

  /** None until all has come that a change needs. */
  private get to(): Addressed | undefined {
    const { section, approval } = this.options
    const configuration = this.configuration.value
    // While the list is loading there is no address either, so no change can start from rows that
    // are about to be replaced.
    if (!approval || !configuration || this.family.isLoading) return undefined
    return { sectionId: section.sectionId, role: configuration.role, approval }
  }

  /**
   * An arrow function, because the popup calls it as a bare `onSaved()`, without this view as its
   * receiver.
   */
  private changed = () => {
    this.family.load()
    this.options.onSaved?.()
  }

  /**
   * The assertions hold because the buttons that lead here are disabled until `to` exists, and
   * `to` exists only with a loaded configuration. A new caller has to keep to that.
   */
  private open(dataModel?: ProfileStoredRecord) {
    return showPopup('familyPopup', {
      dataModel,
      fields: this.configuration.value!.fields.filter(isProfileFieldShown),
      family: this.family.value!,
      to: this.to!,
      onSaved: this.changed,
    })
  }

  private async showDeleteConfirmation({ id }: ProfileStoredRecord) {
    // Taken before the question is asked: `to` is worked out anew at each read and could be
    // undefined by the time the user answers.
    const to = this.to!
    const isAgreed = await confirm({
      title: t(textMessages.messageTitle.alert),
      message: t('Are you sure you want to delete this Family Details?'),
      btnText: t('Delete'),
      isDanger: true,
    })
    if (!isAgreed) return
    const { isSaved, title, message } = await deleteFamilyMemDetails(to, id)
    // The reload starts before the message is awaited, so the list needn't wait for the user to
    // dismiss it. A refusal skips the reload but is told as well.
    if (isSaved) this.changed()
    await tell(message, title)
  }

  override render() {
    return this.family.show(
      ({ members }) => html`<div class="stack">
        ${failedLine(this.configuration, t('The form for changes did not load'))}
        ${
          members.length
            ? html`<ul class="list-group" aria-label=${t('Family members')}>${members.map(one => this.row(one))}</ul>`
            : emptyState({ icon: icon('people'), title: t('No family members yet') })
        }
        ${
          sessionVars.viewProfile
            ? nothing
            : html`<button class="btn btn-light" ?disabled=${!this.to} @click=${() => this.open()}>
                <i class="bi bi-plus-lg"></i>${t('Add member')}
              </button>`
        }
      </div>`,
    )
  }

  /**
   * A pending member gets a badge in place of the buttons, so it can't be edited or deleted from
   * here meanwhile.
   */
  private row(member: ProfileStoredRecord) {
    const name = nameOf(member)
    return html`<li class="list-group-item" aria-label=${name}>
      ${avatar(name)}
      <span><b>${name}</b><small>${about(member)}</small></span>
      ${member.isPending ? badge('warning', 'Pending') : this.actions(member, name)}
    </li>`
  }

  private actions(member: ProfileStoredRecord, name: string) {
    // The same flag takes "Add member" away in `render`; together they leave a list for reading
    // only.
    if (sessionVars.viewProfile) return nothing
    return html`<div class="d-flex">
      ${rowButton('Edit', name, () => this.open(member), !this.to)}
      ${rowButton('Delete', name, () => this.showDeleteConfirmation(member), !this.to)}
    </div>`
  }
}
