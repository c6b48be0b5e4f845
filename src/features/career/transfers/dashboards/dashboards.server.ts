/*
 * Asks the server which card types each dashboard may offer and who the employee is. The types are
 * put in small letters here, and the dashboard does the same with its own before comparing, so
 * differences in case hide no card.
 */
import { first, list, map, record, text } from '#server/read'
import { microService, orNone } from '#server/servers'

/** The types of the cards that the user may open, in small letters. */
const cardTypes = list(map(record({ type: text }), ({ type }) => type.toLowerCase()))

export const getTransferRoleMenuMappingInPosition = () =>
  microService.get('getTransferRoleMenuMappingInPosition', undefined, cardTypes, orNone)

export const getIntraOrgTransferDashboardTabs = () =>
  microService.get('getIntraOrgTransferDashboardTabs', undefined, cardTypes, orNone)

const employee = record({
  name: text,
  employeeCode: text,
  employeephoto: text,
  positionCode: text,
  positionDescription: text,
})

export const getTransferEmployeeDetails = () =>
  microService.get('getTransferEmployeeDetails', undefined, first(employee), orNone)
