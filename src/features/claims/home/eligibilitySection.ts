/*
 * Turns one eligibility row into a titled section of money amounts and dates, ready for whatever
 * list of rows is shown.
 */
import { t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { section } from '#ui/section'
import { claimMoney } from '../core/money'
import type { EligibilityDetail } from './home.server'

/**
 * A row with an empty description is headed by the translated word "Eligibility".
 */
export const eligibilitySection = (row: EligibilityDetail) =>
  section(
    { title: row.Description || t('Eligibility') },
    facts({
      Eligibility: claimMoney(row.EligibilityAmt),
      Approved: claimMoney(row.ApprovedAmt),
      'In process': claimMoney(row.InProcessAmt),
      Balance: claimMoney(row.BalanceAmt),
      From: dayText(row.FromDate),
      To: dayText(row.ToDate),
      'Daily limit': claimMoney(row.DailyLimit),
    }),
  )
