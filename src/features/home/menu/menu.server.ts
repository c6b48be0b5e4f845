/*
 * Declares the requests that the menu needs and checks the shape of their answers. Each function
 * sends one request and gives back its answer as read by the record beside it, from which the
 * exported types are derived too. Nothing is kept here: `pins.ts` holds the pins in the session
 * and decides when they are read and sent.
 */
import { count, list, number, optional, type Read, record, reply, text, unread, yes } from '#server/read'
import { needed } from '#server/reason'
import { type Asked, harmless, microService, quiet } from '#server/servers'

/** The caller tells of a refusal in its own words. */
const anyCode = { anyCode: true } as const

const employeeMenuItem = record({ screenCode: text, screenDescription: text })
export type EmployeeMenuItem = Read<typeof employeeMenuItem>

export const employeeMenu = () =>
  microService.get('employeeMenu', {}, record({ menu: list(employeeMenuItem) }), quiet)

const pins = record({ menuUdt: list(record({ screenCode: text, sortingOrder: count })) })

/** The user's pinned entries: the whole list goes out at each change. */
export type MenuSorting = Read<typeof pins> & { source: 'mobile' }

export const getMenuSorting = () => microService.get('getMenuSorting', { source: 'mobile' }, pins, needed)

/**
 * `sorting` replaces the whole stored list, so a caller must have read the earlier pins first:
 * sending one new pin alone would drop the others.
 */
export const updateMenuSorting = (sorting: MenuSorting) =>
  microService.post('updateMenuSorting', sorting, unread, { ...quiet, ...harmless })

const awardRoles = record({ isNominator: yes, isApprover: yes, isHR: yes })
export type AwardRoles = Read<typeof awardRoles>

export const rnrGetUserRoles = (asked: Asked = anyCode) =>
  microService.get('rnrGetUserRoles', undefined, reply(optional(awardRoles)), asked)

/** An appraisal year of the bank. */
const assessmentYear = record({ id: number, finYear: text, isactive: yes })
export type AssessmentYear = Read<typeof assessmentYear>

export const getYearMasterApi = (asked: Asked = anyCode) =>
  microService.get('getYearMasterApi', undefined, reply(list(assessmentYear)), asked)
