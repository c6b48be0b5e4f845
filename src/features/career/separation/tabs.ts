/*
 * Works out which pages of a separation can be opened from the one on show. `visibleTabs` takes
 * the fixed list, with another label on the first entry when initiating, and filters it by page,
 * flow and configuration. Where several records have a tab's name, the last one decides; a tab
 * without a record stays.
 */
import type { TemplateResult } from 'lit'
import { textMessages } from '#base/texts'
import type { Address } from '#frame/pages'
import { icon } from '#ui/icon'
import type { Flow } from './flow'
import type { FieldRecord } from './form/forms.server'

interface Tab {
  address: Address
  label: string
  icon: TemplateResult
  /** The record of the company's configuration that can hide it. */
  record?: string
}

/**
 * The order here is the order of the result. The resignation form has to stay first, because
 * `initiation` copies that entry and takes its place. A `record` is written in small letters, as
 * only the configured name is lowered before the two are compared.
 */
const tabs: Tab[] = [
  { address: 'eResignationForm', label: 'Resignation', icon: icon('door-open') },
  { address: 'eResignLeaveDetails', label: 'Leave details', icon: icon('sun') },
  { address: 'eResignationChecklist', label: 'Checklist', icon: icon('card-checklist') },
  { address: 'eResignDashboard', label: 'Dashboard', icon: icon('person-vcard') },
  {
    address: 'eResignTransactionDetails',
    label: 'Transaction details',
    icon: icon('clock-history'),
    record: 'transactiondetails',
  },
  { address: 'eResignSelfRevoke', label: 'Self revoke', icon: icon('arrow-counterclockwise') },
  { address: 'eResignLoanDetails', label: 'Loan details', icon: icon('cash-coin'), record: 'loansection' },
]

/** Whose separation somebody else files has not resigned. */
const initiation: Tab = { ...tabs[0]!, label: textMessages.messages.eInitiateMenuIcon }

interface Place {
  /** The page on show. */
  here: Address
  flow: Flow['kind']
  hasSeparation: boolean
  records: Pick<FieldRecord, 'name' | 'fieldView'>[]
}

/** The pages that can be reached from here. */
export const visibleTabs = ({ here, flow, hasSeparation, records }: Place) =>
  (flow === 'initiate' ? [initiation, ...tabs.slice(1)] : tabs).filter(
    ({ address, record }) =>
      address !== here &&
      (address !== 'eResignSelfRevoke' || (flow === 'own' && hasSeparation)) &&
      records.findLast(({ name }) => name.toLowerCase() === record)?.fieldView !== false,
  )
