/*
 * Holds the fixed lists of the help desk and decides who may act as desk staff. The handlers
 * mostly hand out these lists, while the ticket code looks up ids in them and calls `isAtDesk` and
 * `hasHrRole` before it shows or changes anything for the desk. Ids of categories, priorities,
 * statuses and causes come from their place in the list, so a new entry in the middle would
 * renumber those after it.
 */
import { isSameCode, type Person, personOf } from '#suite/company'
import { type Answers, type Asking, refuse } from '#suite/suite'

/**
 * One user type per code. E1002 shares hrDesk with H1001 but doesn't pass `hasHrRole`.
 */
const desks: Record<string, [userType: string, displayName: string]> = {
  E1012: ['Maker', 'Maker'],
  M1001: ['Checker', 'Checker'],
  H1001: ['hrDesk', 'HR desk'],
  E1002: ['hrDesk', 'HR desk'],
}

export const hasHrRole = ({ code }: Person) => code === 'H1001'

/** Whether the person asks as desk staff; a user type that they don't hold is refused. */
export function isAtDesk({ code }: Person, userType = '') {
  // Desk staff who ask without a user type, or as Employee, are treated like anybody else.
  if (!userType || userType === 'Employee') return false
  // Gives true or refuses, never false: for "Checker", M1001 gets true and E1001 is refused.
  return desks[code]?.[0] === userType || refuse('You do not hold this user type.')
}

/**
 * In each row the category comes first, then its sub-categories, split at the first space into
 * code and name. "Missing punch" is the second one of category 2, so its id is 2 * 10 + 1 + 1 =
 * 22. Ids stay distinct up to ten sub-categories each. General has none, which the ticket checks
 * allow for.
 */
export const categories = [
  ['Payroll', 'PAY-SAL Salary not credited', 'PAY-DED Wrong deduction'],
  ['Leave and attendance', 'LEA-BAL Leave balance', 'LEA-PUN Missing punch'],
  ['Benefits', 'BEN-MED Medical insurance', 'BEN-PF Provident fund'],
  ['General'],
].map(([categoryName, ...subs], index) => ({
  categoryId: index + 1,
  categoryName,
  subCategories: subs.map((sub, at) => ({
    subcategoryId: (index + 1) * 10 + at + 1,
    subCategoryName: sub.slice(sub.indexOf(' ') + 1),
    subCategoryCode: sub.split(' ')[0],
    categoryId: index + 1,
  })),
}))

export const priorities = ['Low', 'Medium', 'High'].map((priorityDesc, index) => ({
  priorityId: index + 1,
  priorityDesc,
}))

/**
 * Closed, id 4, is the one final status; a ticket that is Resolved can still be changed.
 */
export const statuses = ['Open', 'In Progress', 'Resolved', 'Closed'].map((statusname, index) => ({
  statusid: index + 1,
  statusname,
  isfinalclose: statusname === 'Closed' ? 1 : 0,
}))

export const causes = ['Wrong entry', 'System fault', 'Process gap'].map((rcaName, index) => ({
  rcaId: index + 1,
  rcaName,
}))

export const attributes = [
  { attributeTypeId: 21, attributeTypeCode: 'Branch', attributeTypeDescription: 'Branch' },
  { attributeTypeId: 22, attributeTypeCode: 'OrgUnit', attributeTypeDescription: 'Org Unit' },
]

/**
 * Tickets look units up by id alone, without the type, so an id must be unique across both types.
 * `parent` is the id of the branch.
 */
export const units = [
  { type: 21, id: 1, name: 'Pune' },
  { type: 21, id: 2, name: 'Mumbai' },
  { type: 22, id: 11, name: 'Plant HR', parent: 1 },
  { type: 22, id: 12, name: 'Plant accounts', parent: 1 },
  { type: 22, id: 21, name: 'Head office HR', parent: 2 },
  { type: 22, id: 22, name: 'Central payroll', parent: 2 },
]

/**
 * Serves branches and org units alike: type 21 without a parent gives Pune and Mumbai, type 22
 * with parent 1 gives Plant HR and Plant accounts. Query values are text, hence the conversions.
 */
const unitsFor = ({ query: { attributeTypeId, parentUnitId, searchText = '' } }: Asking) =>
  units
    .filter(
      ({ type, parent }) =>
        type === Number(attributeTypeId) && (!parentUnitId || parent === Number(parentUnitId)),
    )
    .filter(({ name }) => name.toLowerCase().includes(searchText.toLowerCase()))
    .map(({ id, name }) => ({ attributeTypeUnitID: id, attributeTypeUnitDescription: name }))

export const microService: Answers['microService'] = {
  'elvora/getHelpdeskType': ({ person }) =>
    [['Employee', 'Employee'], desks[person.code]].flatMap(type =>
      type ? { userType: type[0], displayName: type[1] } : [],
    ),
  'elvora/ishrRole': ({ person }) => hasHrRole(person),
  'elvora/getcatesubcate': () => categories,
  'elvora/getpriorityMaster': () => priorities,
  'elvora/getstatusmaster'({ person, query }) {
    // Called for its refusal alone; the list is the same for whoever gets past.
    isAtDesk(person, query.UserType)
    return statuses
  },
  'elvora/getrcaMaster': () => causes,
  'elvora/getMobileemail'({ company, person, query }) {
    // People may ask for their own details, and HR for anybody's.
    if (!isSameCode(query.EmpCode, person.code) && !hasHrRole(person)) refuse('Only HR may ask this.')
    const { mobile, email } = personOf(company, query.EmpCode)
    return { mobileNo: mobile, email }
  },
  'elvora/getModuleattri': () => attributes,
  'elvora/couplingmaster': () => [{ attributeTypeParentID: 21, attributeTypeChildID: 22 }],
  'elvora/searchBranchList': unitsFor,
  'elvora/unitCoulingList': unitsFor,
}
