/*
 * Shows the activities that the opener hands over in a sheet, whose body is wholly what
 * activityList makes of them.
 */
import { t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import type { Activity } from '../okr.server'
import { activityList } from '../parts'

/** What was done on one objective. */
export default class ShowActivitiesPopup extends View<{ activities: Activity[] }> {
  override render() {
    return sheet(this, {
      title: t('Activities'),
      body: activityList(this.options.activities),
    })
  }
}
