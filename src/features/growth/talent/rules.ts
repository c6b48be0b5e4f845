/*
 * Decides, from data already loaded, how the designation line reads, who may search, and how
 * ratings and salaries join into one row a year. A year that only one source knows keeps its row,
 * with the other figure undefined.
 */
import type { TalentProfile } from './loadTalentCard'
import type { YearRating, YearSalary } from './talent.server'

/** A position's code stands in the designation's place. */
export function designationLine({
  positionCode,
  attributetypeUnitdescription: attributes,
}: Pick<TalentProfile, 'positionCode' | 'attributetypeUnitdescription'>) {
  if (positionCode) return { label: 'Position Code', value: positionCode }
  // Compared without regard to case, so "DESIGNATION" is found too. If there is none, the value is
  // empty.
  const designation = attributes.find(({ attributeType }) => attributeType.toLowerCase() === 'designation')
  return { label: 'Designation', value: designation?.attributeTypeUnitDescription ?? '' }
}

/**
 * The role's text is matched with its case: "HR, Setup Role" passes, "setup role" doesn't. No
 * user, or 0 reportees, gives false.
 */
export const maySearch = (user?: Pick<User, 'RoleDescription' | 'edDirectReportees'>) =>
  !!user?.RoleDescription?.includes('Setup Role') || !!user?.edDirectReportees

/** Every year that either source knows, the oldest first. */
export const growthByYear = (ratings: YearRating[], salaries: YearSalary[]) =>
  [...new Set([...ratings, ...salaries].map(({ year }) => year))].sort().map(year => ({
    year,
    rating: ratings.find(one => one.year === year)?.rating,
    salary: salaries.find(one => one.year === year)?.annualSalary,
  }))
