import { holding } from '#base/plainText'
import { textMessages } from '#base/texts'
import { tell } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { chosenPerson } from '#ui/chosenPerson'
import { PersonSearch } from '#ui/personSearch'
import { checkReadable } from '#ui/sending'
import { sheet } from '#ui/sheet'
import { staying } from '#ui/staying'
import { type ConductFamilyMember, getCocEmpList } from './codeOfConduct.server'

const { messageTitle } = textMessages

const relations = ['Spouse', 'Father', 'Mother', 'Brother', 'Sister', 'Son', 'Daughter', 'Other relative']

/** "KT-0044 - Joseph Dsouza": a code may have a hyphen, too. */
function personOf(text: string) {
  const [code = '', ...name] = text.split(' - ')
  return { code, name: name.join(' - ') || code }
}

/** Lets the user name colleagues of the same family, and how they are related. */
export default class SelectMembers extends View<object, ConductFamilyMember[]> {
  @staying @state() private members: ConductFamilyMember[] = []

  private search = new PersonSearch(
    this,
    async text => (await getCocEmpList()).filter(holding(text)).map(personOf),
    ({ code, name }) => {
      const others = this.members.filter(({ empCode }) => empCode !== code)
      this.members = [...others, { empCode: code, empName: name, empRelation: '' }]
    },
  )

  private change(member: ConductFamilyMember, empRelation: string) {
    this.members = this.members.map(other => (other === member ? { ...member, empRelation } : other))
  }

  /** However it is left, those who have a relationship are named. */
  override close() {
    super.close(this.members.filter(({ empRelation }) => empRelation))
  }

  private async acceptRequest() {
    if (this.members.some(({ empRelation }) => !empRelation)) {
      await tell("Don't leave input field blank", messageTitle.alert)
    } else if (checkReadable(this)) this.close()
  }

  override render() {
    return sheet(this, {
      title: t(messageTitle.selectMembers),
      body: html`
        ${this.members.map(
          member => html`
            ${chosenPerson({ name: member.empName, code: member.empCode }, () => {
              this.members = this.members.filter(other => other !== member)
            })}
            ${select({
              id: `relation_${member.empCode}`,
              label: t('Relationship'),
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
