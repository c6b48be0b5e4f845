import { getBloodGroups } from '#features/bank/pensioner/details/masters.server'
import { html, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { type Master, masterField } from '#ui/masterList'
import { sheet } from '#ui/sheet'

declare global {
  interface Popups {
    pensionerEditBloodGroup: EditBloodGroup
  }
}

interface Values {
  bloodGroup?: Master
}

/** Gives the chosen blood group, which is sent with the pledge. */
export default class EditBloodGroup extends View<Values, Master> {
  private groups = new Following(this, () => true, getBloodGroups)
  private form = new Form<Values>(this, {}, ({ bloodGroup }) => ({
    bloodGroup: !bloodGroup && 'Please choose your blood group from the list.',
  }))

  override init() {
    this.form.reset(this.options)
  }

  override render() {
    return sheet(this, {
      title: t('Blood group'),
      body: masterField(this.groups, { label: t('Blood group'), ...this.form.bind('bloodGroup') }),
      foot: html`<div class="d-flex gap-2">
        <button class="btn btn-light flex-fill" type="button" @click=${() => this.close()}>${t('Cancel')}</button>
        <button class="btn btn-primary flex-fill">${t('Ok')}</button>
      </div>`,
      onSubmit: () => this.form.check() && this.close(this.form.values.bloodGroup),
    })
  }
}
