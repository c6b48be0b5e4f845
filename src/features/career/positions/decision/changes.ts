import { t } from '#frame/view'
import type { TransferNotification } from './decision.server'

/** What becomes different for the employee: "Branch", "From Camp to Dadar". */
export const changedAttributes = ({ attributeChanges }: TransferNotification) =>
  attributeChanges.map(({ attributeTypeDescription: name, oldValue, newValue }) => {
    const isChange = oldValue && newValue
    return [name, isChange ? t('From {old} to {new}', { old: oldValue, new: newValue }) : newValue || '-']
  })
