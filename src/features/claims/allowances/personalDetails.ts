/*
 * Shows whose claim it is in a folded card. The caller owns the `Fetched` and its loading; this
 * only turns the employee it yields into facts.
 */
import { t } from '#frame/view'
import { facts } from '#ui/facts'
import type { Fetched } from '#ui/states'
import { foldedCard, noRows } from './foldedCard'
import type { AllowanceEmployee } from './personalDetails.server'

/**
 * An attribute that did not come keeps its label and shows a dash, so the card has the same lines
 * for everybody.
 */
const factsOf = (employee: AllowanceEmployee) =>
  facts(
    {
      'PF index No :': employee.PFIndexNo,
      'Employee Name :': employee.EmployeeName,
      'Designation :': employee.Designation,
      'Company / Corporate Centre :': employee.Company,
      'Circle :': employee.Circle,
      'Payroll Area :': employee.PayrollArea,
      'Cadre :': employee.Cadre,
      'Area :': employee.Area,
      'Job :': employee.Job,
    },
    { missing: '–', isInPairs: true },
  )

/**
 * A fetch can succeed and still find no employee; `noRows` then fills the card.
 */
export const claimantDetails = (employee: Fetched<AllowanceEmployee | undefined>) =>
  foldedCard(t('Personal Details'), employee, found => (found ? factsOf(found) : noRows()))
