import { t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { section } from '#ui/section'
import { money } from '../core/money'
import type { EligibilityDetail } from './home.server'

export const eligibilitySection = (row: EligibilityDetail) =>
  section(
    { title: row.Description || t('Eligibility') },
    facts({
      Eligibility: money(row.EligibilityAmt),
      Approved: money(row.ApprovedAmt),
      'In process': money(row.InProcessAmt),
      Balance: money(row.BalanceAmt),
      From: dayText(row.FromDate),
      To: dayText(row.ToDate),
      'Daily limit': money(row.DailyLimit),
    }),
  )
