/*
 * Collects relatives and hands them to the caller when the popup closes. A search joins the list
 * of employees with designations from the directory, a pick becomes a member, and each member gets
 * a relationship from a select box. The array of members is replaced at each change, never altered
 * in place, so that the view notices and renders again. Done checks the entries first, then leaves
 * through the same close() as any other way out.
 */
import { holding } from '#base/plainText'
import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { chosenPerson } from '#ui/chosenPerson'
import { getEmployeeDirectory } from '#ui/directory.server'
import { PersonSearch } from '#ui/personSearch'
import { checkReadable } from '#ui/sending'
import { sheet } from '#ui/sheet'
import { staying } from '#ui/staying'
import { type ChosenMember, codeIn, getCocEmpList } from './codeOfConduct.server'

const { messageTitle } = textMessages

const relations = ['Spouse', 'Father', 'Mother', 'Brother', 'Sister', 'Son', 'Daughter', 'Other relative']

/** "KT-0044 - Joseph Dsouza": a code may have a hyphen, too. */
function personOf(text: string) {
  // Only the first " - " parts code and name; the rest is joined again, so "K1 - A - B" gives code
  // "K1" and name "A - B". A text without it serves as both.
  const [code = '', ...name] = text.split(' - ')
  return { code, name: name.join(' - ') || code }
}

/** What those who fit the text are, by their codes: it tells two of the same name apart. */
async function designations(text: string) {
  // Designations are an extra: if the directory fails, people are still found, just without them.
  // The same goes for those beyond the first 100.
  const { data } = await getEmployeeDirectory({ searchTerm: text, pageSize: 100 }).catch(() => ({ data: [] }))
  return new Map(data.map(({ code, designation }) => [code.toLowerCase(), designation]))
}

/** Those who fit the text. Where nobody does, it is itself the name of a relative. */
async function findMembers(text: string) {
  // The list of employees has no such fallback. Its failure rejects the whole search, so the typed
  // name is not offered by mistake.
  const [everybody, designationOf] = await Promise.all([getCocEmpList(), designations(text)])
  const found = everybody.filter(holding(text)).map(personOf)
  return found.length
    ? found.map(person => ({ ...person, designation: designationOf.get(person.code.toLowerCase()) }))
    : [{ code: '', name: text, designation: t('Add this name') }]
}

/** Lets the user name those of the same family, and how they are related. */
export default class SelectMembers extends View<object, ChosenMember[]> {
  @staying @state() private members: ChosenMember[] = []

  private search = new PersonSearch(this, findMembers, ({ code, name, designation }) => {
    // A typed name has no code and stands in for it, which codeIn later recognises by the two
    // being equal. Picking somebody again moves them to the end and empties their relationship.
    // For a typed name `code && designation` drops the "Add this name" hint.
    const empCode = code || name
    const others = this.members.filter(other => other.empCode !== empCode)
    this.members = [...others, { empCode, empName: name, empRelation: '', designation: code && designation }]
  })

  private change(member: ChosenMember, empRelation: string) {
    // Members are compared as objects, so `member` has to come from the array that is rendered
    // now.
    this.members = this.members.map(other => (other === member ? { ...member, empRelation } : other))
  }

  /** However it is left, those who have a relationship are named. */
  override close() {
    super.close(this.members.filter(({ empRelation }) => empRelation))
  }

  private async acceptRequest() {
    // One missing relationship is enough to stop. Only then is the search box checked for a text
    // that was not picked.
    if (this.members.some(({ empRelation }) => !empRelation)) {
      await tell("Don't leave input field blank", 'Relationship')
    } else if (checkReadable(this)) this.close()
  }

  override render() {
    return sheet(this, {
      title: t(messageTitle.selectMembers),
      body: html`
        ${this.members.map(
          (member, index) => html`
            ${chosenPerson(
              { name: member.empName, code: codeIn(member), designation: member.designation },
              () => {
                this.members = this.members.filter(other => other !== member)
              },
            )}
            ${select({
              id: `relation_${index}`,
              label: t('Relationship'),
              isRequired: true,
              value: member.empRelation,
              empty: t('Select'),
              choices: relations.map(relation => ({ value: relation, label: t(relation) })),
              onChange: relation => this.change(member, relation),
            })}`,
        )}
        ${this.search.show()}`,
      foot: html`<button class="btn btn-primary w-100" ?disabled=${!this.members.length}>${t('Done')}</button>`,
      onSubmit: () => this.acceptRequest(),
    })
  }
}
