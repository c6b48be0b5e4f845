/*
 * Builds two sample requests that wait for approval, a job requisition and a plan for new
 * positions, and sets up the handlers for their details. Each payload goes to waiting under a key,
 * requisition or plan, and microService gives detail the same word, so the two places must change
 * together. Dates are counted from the company's today, so the samples don't age.
 */
import { addDays } from '#base/days'
import type { getJobRequisition, getPlannedPosition } from '#features/career/requisitions/requisitions.server'
import { detail, waiting } from '#suite/approvals/waiting'
import { todayOf } from '#suite/calendar'
import type { Company } from '#suite/company'
import type { NewRequest } from '#suite/requests'
import type { Answers } from '#suite/suite'
import type { SentFor } from '#suite/wanted'

export const microService: Answers['microService'] = {
  getJobRequisition: detail('requisition'),
  getPlannedPosition: detail('plan'),
}

export function requests(company: Company): NewRequest[] {
  const today = todayOf(company)
  // Typed by what getJobRequisition is sent, so a key such as attibutesDetails must keep its
  // spelling to compile. With today as day 0, createdDate is day -3 and intendedDOJ is day 45.
  const requisition: SentFor<typeof getJobRequisition> = {
    positionProperties: {
      requisitionTitle: 'Dyeing Engineer, Plant 2',
      referenceCode: 'REQ-2217',
      employmentType: 'Permanent',
      positionType: 'Replacement',
      interviewProcess: 'Technical, then HR',
      averageBudget: '₹10.5 lakh',
      intendedDOJ: addDays(today, 45),
      createdDate: addDays(today, -3),
      requisitionNumber: 'IND-118',
      videoResume: null,
    },
    attibutesDetails: [
      { attributeTypeDescription: 'Department', attributeValue: 'Production' },
      { attributeTypeDescription: 'Location', attributeValue: 'Plant 2, Pune' },
      { attributeTypeDescription: 'Grade', attributeValue: 'M3' },
    ],
    positionDescription: {
      functionalArea: 'Wet processing',
      gender: null,
      jobReferenceTitle: null,
      jobTitle: 'Dyeing Engineer',
      minExperience: 4,
      maxExperience: 9,
      minAge: null,
      maxAge: null,
      minRelativeExp: null,
      maxRelativeExp: null,
      qualifications: ['B.Tech. in textile chemistry'],
    },
    compensationAndBenefits: { salaryType: 'annually', minSalary: 9, maxSalary: 12 },
  }
  const plan: SentFor<typeof getPlannedPosition> = {
    position: 'Production Planner',
    department: 'Planning',
    location: 'Plant 2, Pune',
    positions: 2,
    budget: 1_450_000,
    neededFrom: addDays(today, 60),
    reason: 'The second dyeing line starts in spring and needs planners in both shifts.',
    assets: [{ AssetName: 'Laptop' }, { AssetName: 'Mobile' }, { AssetName: 'Uniform' }],
  }
  // The requisition names its approver, M1001. The plan passes no approvers and leaves them to
  // waiting.
  return [
    waiting(
      company,
      'H1001',
      ['Recruitment', 'Requisition'],
      'Requisition for a dyeing engineer',
      57,
      { requisition },
      { approvers: ['M1001'] },
    ),
    waiting(
      company,
      'E1008',
      ['Recruitment', 'PlanningAndBudgeting'],
      'Two planners for the second dyeing line',
      76,
      { plan },
    ),
  ]
}
