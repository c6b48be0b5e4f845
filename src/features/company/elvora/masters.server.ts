import { getEmployeeCode } from '#base/identity'
import { type Id, id, list, named, type Read, type Reader, record, rowsWith, text, yes } from '#server/read'
import { microService, orNone, quiet } from '#server/servers'

/** A list or a record that its screen shows, or says that it did not come. */
export const readElvora = <Key extends string, T, Wanted>(
  key: Key,
  query: object | undefined,
  reader: Reader<T, Wanted>,
) => microService.get(`elvora/${key}`, query, reader, orNone)

/** A form can't do without these: a reply without them is a failure. */
const master = <Key extends string, T, Wanted>(
  key: Key,
  query: object | undefined,
  reader: Reader<T, Wanted>,
) => microService.get(`elvora/${key}`, query, reader, { ...quiet, zeroIsNone: false })

/** One without a name shows its id. */
const choice = <Value extends string, Label extends string>(value: Value, label: Label) => ({
  value: named(value, id),
  label: named([label, value], text),
})

const choices = <Value extends string, Label extends string>(value: Value, label: Label) =>
  rowsWith('value', record(choice(value, label)))
export type ElvoraChoice = Read<ReturnType<typeof choices>>[number]

/** Those as whom the user may look at tickets; many have none. */
export const getHelpdeskType = () =>
  readElvora('getHelpdeskType', undefined, choices('userType', 'displayName'))

const subCategory = record({
  ...choice('subcategoryId', 'subCategoryName'),
  code: named('subCategoryCode', text),
})
export type SubCategory = Read<typeof subCategory>

const category = record({
  ...choice('categoryId', 'categoryName'),
  subCategories: rowsWith('value', subCategory),
})
export type ElvoraCategory = Read<typeof category>

export const getcatesubcate = () =>
  master(
    'getcatesubcate',
    { EmpCode: getEmployeeCode(), GetAllCatAndSubCat: false },
    rowsWith('value', category),
  )

export const getpriorityMaster = () =>
  master('getpriorityMaster', undefined, choices('priorityId', 'priorityDesc'))

const status = record({ ...choice('statusid', 'statusname'), isfinalclose: yes })
export type ElvoraStatus = Read<typeof status>

export const getstatusmaster = (UserType: string) =>
  master('getstatusmaster', { UserType }, rowsWith('value', status))

export const getrcaMaster = () => master('getrcaMaster', undefined, choices('rcaId', 'rcaName'))

export const ishrRole = () => readElvora('ishrRole', undefined, yes)

export const getMobileemail = (EmpCode: string) =>
  readElvora('getMobileemail', { EmpCode }, record({ mobileNo: text, email: text }))

/** By what a ticket is assigned: a branch, an org unit. */
export const getModuleattri = () =>
  readElvora('getModuleattri', undefined, choices('attributeTypeId', 'attributeTypeDescription'))

const coupling = record({ attributeTypeChildID: id })
export type ElvoraCoupling = Read<typeof coupling>

export const couplingmaster = () => readElvora('couplingmaster', undefined, list(coupling))

const units = choices('attributeTypeUnitID', 'attributeTypeUnitDescription')

export const searchBranchList = (attributeTypeId: Id, searchText: string) =>
  readElvora('searchBranchList', { attributeTypeId, searchText }, units)

/** Those of an attribute's values that belong to the value chosen for its parent. */
export const unitCoulingList = (attributeTypeId: Id, parentUnitId: Id, searchText: string) =>
  readElvora('unitCoulingList', { attributeTypeId, parentUnitId, searchText }, units)
