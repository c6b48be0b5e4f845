/*
 * Lets the user pick a blood group from the master list and hands the choice back to whoever
 * opened the sheet. Nothing is saved on the server here.
 */
import { getBloodGroups } from '#features/bank/pensioner/details/masters.server'
import { editSheet } from '#features/bank/pensioner/editSheet'
import { t, View } from '#frame/view'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { type Master, masterField } from '#ui/masterList'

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
    // Begins with the group that the opener shows.
    this.form.reset(this.options)
  }

  override render() {
    return editSheet(this, {
      title: t('Blood group'),
      body: masterField(this.groups, { label: t('Blood group'), ...this.form.bind('bloodGroup') }),
      saveText: t('Ok'),
      // Without a choice the check fails, its message appears and the sheet stays open.
      save: () => this.form.check() && this.close(this.form.values.bloodGroup),
    })
  }
}
