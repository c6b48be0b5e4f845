import { view } from '#frame/slot'
import { html, t } from '#frame/view'
import { emptyState } from '#ui/states'
import type { PositionTab } from './holderTabs'

/** The holder's parts of the talent card. Without a holder they would be those of whoever asks. */
export const growthTab: PositionTab =
  (_, { holderCode: employeeCode }) =>
  () =>
    employeeCode
      ? html`${view('talentRatings', { employeeCode })} ${view('talentTabs', { employeeCode })}
        <div class="mt-3">${view('homeTabs')}</div>`
      : emptyState({ title: t('This position is vacant'), text: t("The holder's growth appears here.") })
