/*
 * Answers where to get medical help and what cover a person has. The hospitals and officers are
 * made once, when the module loads, and are the same for every company; requests just filter and
 * page them. The cover is read from the person's own transactions.
 */
import { type Answers, type Asking, good } from '#suite/suite'
import { assist } from './carePolicies/offers'
import { ownTransactions, planOf } from './carePolicies/records'

const circles = {
  Maharashtra: ['Pune', 'Mumbai', 'Nashik'],
  Kerala: ['Kochi', 'Thrissur'],
  Gujarat: ['Surat', 'Vadodara'],
  Karnataka: ['Mysuru'],
}

/** Everybody in the demo company belongs to it. */
const ownCircle = 'Maharashtra'

/**
 * Eight cities with three hospitals each give 24 rows. The index runs over the whole list, so
 * index 2, Riverside Clinic in Pune, is the one without address and phone.
 */
const hospitals = Object.entries(circles)
  .flatMap(([circleName, cities]) =>
    cities.flatMap(city =>
      ['Sanjeevan Hospital', 'Lotus Heart Institute', 'Riverside Clinic'].map(name => ({
        circleName,
        city,
        name,
      })),
    ),
  )
  .map(({ circleName, city, name }, index) => ({
    circleName,
    city,
    hospitalName: `${name}, ${city}`,
    address: index === 2 ? null : `${index + 11} Station Road`,
    contactNumber: index === 2 ? null : `1800 555 ${1100 + index}`,
  }))

const officers = Object.keys(circles).flatMap((circleName, circle) =>
  ['Asha', 'Vinod', 'Leela', 'Prakash', 'Farida', 'Tarun'].map((firstName, index) => {
    // Goes by the position of the circle in `circles`, so a further circle needs a further last
    // name here.
    const lastName = ['Pawar', 'Varma', 'Mehta', 'Hegde'][circle]!
    // Each circle has a block of ten numbers for its six officers: the second one in Kerala gets
    // 5001 + 10 + 1 = 5012.
    const number = 5001 + circle * 10 + index
    return {
      circleName,
      firstName,
      lastName,
      employeeCode: number,
      email: index === 1 ? null : `${firstName}.${lastName}@ambra.example`.toLowerCase(),
      mobileNumber: index === 5 ? null : `982200${number}`,
    }
  }),
)

/** The page that is asked for, or all rows. */
function pageOf<Row>(rows: Row[], { PageIndex = '1', PageSize }: Asking['query']) {
  // Without a `PageSize`, the first page holds all rows.
  const size = Number(PageSize ?? rows.length)
  return good(rows.slice((Number(PageIndex) - 1) * size, Number(PageIndex) * size), {
    totalCount: rows.length,
  })
}

export const microService: Answers['microService'] = {
  nodalOfficer: ({ query }) =>
    pageOf(
      officers.filter(({ circleName }) => query.IsMyCircle !== 'true' || circleName === ownCircle),
      query,
    ),

  // Query values are text, hence the comparison with 'true'. A missing `City` becomes an empty
  // text, which every hospital matches.
  hospitalDetails: ({ query }) =>
    pageOf(
      hospitals
        .filter(({ circleName }) => query.ShowMyCircleOnly !== 'true' || circleName === ownCircle)
        .filter(({ city, circleName }) =>
          `${city}, ${circleName}`.toLowerCase().includes(query.City?.toLowerCase() ?? ''),
        ),
      query,
    ),

  /** The cover that was enrolled in last. */
  getHealthAssistPolicyDetails(asking) {
    const last = ownTransactions(asking).find(
      ({ policy, status }) => policy === assist && ['Confirmed', 'Approved'].includes(status),
    )
    if (!last) return null
    // The number takes the digits of the person's code, so P1001 has AHA/1001. The cover ends on
    // 31 March of the year after the transaction's.
    return {
      policyNumber: `AHA/${asking.person.code.replace(/\D/g, '')}`,
      sumInsured: `${planOf(last)?.sumInsured}.00`,
      validTill: `31/03/${last.year + 1}`,
    }
  },
}
