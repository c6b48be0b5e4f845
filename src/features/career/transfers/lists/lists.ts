/*
 * Defines the transfer lists and opens one as a popup. An entry says which service method is
 * asked, with which TransType, and what a row leads to: a step of its transaction or the form for
 * a new one. Dashboards refer to a list by its name here, and the popup lives no longer than the
 * page whose signal is passed.
 */
import type { ChosenUnits } from '#features/career/positions/units/chosenUnits'
import { showPopup } from '#frame/popups'
import type { TransferOrderStep } from '../transactions/transactions.server'

export interface List {
  key: string
  TransType: string
  /** What a row opens: its transaction at one of the steps, or the form of a new one. */
  opens: TransferOrderStep | 'form'
}

const ofOrders = 'getTransferTransactionBasedData'
const ofIntraOrg = 'getIntraOrgTransferTransactionList'
const ofEmployees = 'getEmpTransferInitiationList'

/**
 * The satisfies clause checks every entry against List but keeps the names themselves, so ListName
 * is the exact set of keys and a card naming an unknown list fails to compile.
 */
export const lists = {
  recommendationView: {
    key: ofOrders,
    TransType: 'Recommendation/RelievingEmployee',
    opens: 'Recommendation',
  },
  reportingEmpView: { key: ofOrders, TransType: 'EmployeeReporting/PositionAssignment', opens: 'Reporting' },
  transferOrderAdminView: { key: ofOrders, TransType: 'TransferOrderAdminView', opens: 'TransferOrderAdmin' },
  myTransferView: {
    key: 'getTransferDetailsofEmployee',
    TransType: 'MyTransferOrder',
    opens: 'MyTransferOrder',
  },
  intraOrgTransferView: { key: ofIntraOrg, TransType: 'IntraOrg', opens: 'IntraOrgTransfer' },
  intraOrginitView: { key: ofIntraOrg, TransType: 'IntraOrgTransferInitiated', opens: 'IntraOrgInitiated' },
  transferInitiationView: { key: ofIntraOrg, TransType: 'IntraOrgTransferInitiation', opens: 'form' },
  orderInitiationView: { key: ofEmployees, TransType: 'OI', opens: 'form' },
  transferOrderInitiationLayout: { key: ofEmployees, TransType: 'LM', opens: 'form' },
} satisfies Record<string, List>

export type ListName = keyof typeof lists

export interface TransferOrderListOptions {
  list: ListName
  title: string
  filter?: ChosenUnits
  /** The signal of the page below, with which the list ends. */
  page: AbortSignal
}

/**
 * The signal is given to showPopup separately, as that is what ties the popup to the page.
 */
export const openList = (options: TransferOrderListOptions) =>
  showPopup('transferListPopup', options, options.page)
