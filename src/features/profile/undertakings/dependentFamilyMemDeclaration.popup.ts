/*
 * Lists the employee's dependants in a sheet and, where the opener asks for it, lets the employee
 * declare them. The endPoints in the options name both requests, one to read the list and one to
 * save the declaration. Closing with true tells the opener that the declaration is saved.
 */
import { dotted } from '#base/lines'
import { html, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { dayText } from '#ui/dayName'
import { avatar } from '#ui/person'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import {
  type EndPoints,
  getDependants,
  saveDependantsDeclaration,
  type UndertakingDependant,
} from './undertakings.server'

interface Options {
  undertakingMasterId: Id
  isShowSubmit: boolean
  endPoints: EndPoints
}

const row = ({ name, relationship, dateOfBirth }: UndertakingDependant) => html`
  <li class="list-group-item px-0">
    ${avatar(name)}
    <span>
      <b>${name || t('Family member')}</b>
      <small>${dotted(t(relationship), dayText(dateOfBirth))}</small>
    </span>
  </li>`

/** Whom the employee declares as dependants. It gives true once that is declared. */
export default class DependantsDeclaration extends View<Options, boolean> {
  private dependants = new Fetched(this, () =>
    getDependants(this.options.endPoints, this.options.undertakingMasterId),
  )

  private submit = async () => {
    // The close waits for the save: if it fails, the popup stays open and the opener isn't told
    // true.
    await saveDependantsDeclaration(this.options.endPoints, this.options.undertakingMasterId)
    this.close(true)
  }

  override render() {
    // An empty list is a declaration too, with its own sentence. Submit is disabled only while
    // there is no value: an empty array is truthy, so nobody can submit before the list has come,
    // yet having no dependants can be declared.
    return sheet(this, {
      title: t('Declaration of dependants'),
      body: this.dependants.show(dependants =>
        dependants.length
          ? html`<p>${t('I declare that these members of my family depend on me.')}</p>
              <ul class="list-group">${dependants.map(row)}</ul>`
          : html`<p>${t('I declare that no member of my family depends on me.')}</p>`,
      ),
      foot: this.options.isShowSubmit
        ? html`<button class="btn btn-primary w-100" ?disabled=${!this.dependants.value} @click=${this.submit}>
            ${t('Submit')}
          </button>`
        : undefined,
    })
  }
}
