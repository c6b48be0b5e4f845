// The bank's KRAs, and the units to which its roles belong.

const kra = (
  id: number,
  groupDesc: string,
  kraDescription: string,
  uom: string | null,
  defaultWeightage: number | null,
) => ({
  id,
  groupDesc,
  kraDescription,
  uom,
  defaultWeightage,
})

/** With the ease KRA the default weightages make 100. */
export const allKras = [
  kra(1, 'Business', 'Deposit growth', 'Rs crore', 30),
  kra(2, 'Business', 'Retail advances', 'Rs crore', 25),
  kra(3, 'Business', 'New accounts', 'Number', null),
  kra(4, 'Control', 'Audit compliance', 'Percent', 20),
  kra(5, 'Control', 'Complaints resolved', null, 15),
  kra(6, 'Control', 'Overdue recovery', 'Percent', null),
]

/**
 * Kept apart from allKras, whose defaults come to 30 + 25 + 20 + 15 = 90; its 10 fills the rest.
 * KRAs with a null weightage add nothing to that sum.
 */
export const easeKra = kra(90, 'Ease', 'Ease of banking', 'Index', 10)

/**
 * Both limits count KRAs, not weightage.
 */
export const kraLimits = { overallMinKRALimit: 3, overallMaxKRALimit: 5 }

export const groups = [
  { empGrpID: 1, empGrpDescription: 'Officers' },
  { empGrpID: 2, empGrpDescription: 'Clerks' },
]

/**
 * empGrpID points to an entry of groups, so each sub-group must carry the id of a group that
 * exists.
 */
export const subGroups = [
  { empGrpID: 1, empSubGrpID: 11, empSubGrpDescription: 'Scale I' },
  { empGrpID: 1, empSubGrpID: 12, empSubGrpDescription: 'Scale II' },
  { empGrpID: 2, empSubGrpID: 21, empSubGrpDescription: 'Associates' },
  { empGrpID: 2, empSubGrpID: 22, empSubGrpDescription: 'Senior associates' },
]

/**
 * The fourth argument of each kind below is one of these ids.
 */
export const categories = [
  { roleCategoryID: 1, roleCategoryDescription: 'Branch banking' },
  { roleCategoryID: 2, roleCategoryDescription: 'Credit' },
  { roleCategoryID: 3, roleCategoryDescription: 'Operations' },
]

/**
 * The type steers customer tagging in cif.ts: a non-measurable role gets no window and no sample
 * rows, and a budgetary one has a window that closes early in the current financial year.
 */
type RoleType = 'Measurable' | 'Non Measurable' | 'Budgetary'

/**
 * hasEase is true unless said otherwise; the cash officer is the one kind here that turns it off.
 */
const kind = (id: number, name: string, type: RoleType, category: number, hasEase = true) => ({
  id,
  name,
  type,
  category,
  hasEase,
})

/**
 * cif.ts compares with kinds.relations by identity, so use these objects rather than copies. The
 * id also makes the role code: 501 becomes R501.
 */
export const kinds = {
  branch: kind(501, 'Branch Manager', 'Budgetary', 1),
  relations: kind(502, 'Relationship Manager', 'Measurable', 1),
  compliance: kind(503, 'Compliance Officer', 'Non Measurable', 3),
  credit: kind(504, 'Credit Officer', 'Measurable', 2),
  service: kind(505, 'Service Associate', 'Non Measurable', 1),
  cash: kind(506, 'Cash Officer', 'Non Measurable', 3, false),
}

/**
 * The keys are the status numbers themselves, so renumbering changes what a stored status means.
 */
export const roleStatuses = {
  1: 'Roles to be Assigned',
  2: 'Roles Assigned by REPA',
  3: 'Roles Assignment completed',
  4: 'Roles to be Reviewed',
  5: 'Roles Closed',
}

/**
 * cif.ts names these four numbers and takes its status type from the keys, so both places must
 * change together.
 */
export const cifStatuses = { 3: 'CIF to be Approved', 4: 'CIF Approved', 5: 'CIF Rejected', 9: 'CIF Created' }

export const parameters = {
  LEAD: 'Leadership',
  TEAM: 'Teamwork',
  CUST: 'Customer focus',
  INIT: 'Initiative',
}
