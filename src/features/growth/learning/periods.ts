import { t } from '#base/translate'
import { tabs } from '#ui/tabs'

export type LearningPeriod = 'past' | 'present' | 'future'

/** Chooses between what has been, today's and what is to come. */
export const periodTabs = (value: LearningPeriod, onChange: (period: LearningPeriod) => void) =>
  tabs<LearningPeriod>({
    label: t('Period'),
    value,
    choices: [
      { value: 'past', label: t('Past') },
      { value: 'present', label: t('Present', 'now') },
      { value: 'future', label: t('Future') },
    ],
    onChange,
  })
