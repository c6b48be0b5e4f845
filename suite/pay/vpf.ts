/*
 * Takes requests to change the voluntary provident fund in two steps: one call opens a request and
 * gives its number, another fills it in, once. A sent request is shown as proposed, but
 * contributionOf still reads the fixed table, so no slip changes.
 */
import type { Person } from '#suite/company'
import { dayFirst } from '#suite/sent'
import { type Answers, kept, refuse } from '#suite/suite'

/** In per cent; the others pay nothing. */
const contributions: Record<string, number> = { E1001: 5, M1001: 10 }

export const contributionOf = ({ code }: Person) => contributions[code] ?? 0

/** A request is opened empty, and counts once it has a value. */
const requestsOf = kept(() => [] as { employee: string; proposed?: number; sent?: number }[])

export const core: Answers['core'] = {
  get_vpf_details({ company, person }) {
    const waiting = requestsOf(company).findLast(({ employee, sent }) => employee === person.code && sent)
    return {
      Table1: [
        {
          CurrentValue: contributions[person.code]?.toFixed(2) ?? null,
          ProposedValue: waiting?.proposed ?? null,
          RequestedOn: waiting?.sent ? dayFirst(waiting.sent) : null,
        },
      ],
    }
  },
  // push returns the new length, so numbers start at 1 and update_vpf subtracts 1. Removing an
  // entry would shift the numbers after it.
  get_vpf_request_id: ({ company, person }) => ({
    Table1: [{ VPFRequestID: requestsOf(company).push({ employee: person.code }) }],
  }),
  update_vpf({ company, person, body: { VPFRequestID, ProposedValue } }) {
    const request = requestsOf(company)[Number(VPFRequestID) - 1]
    if (request?.employee !== person.code || request.sent) return refuse('This request number is not valid.')
    // With the provident fund's 12 %, 88 makes up the whole basic pay. A text such as "5" is no
    // integer and is refused.
    if (!Number.isInteger(ProposedValue) || ProposedValue < 0 || ProposedValue > 88)
      return refuse('The contribution must be between 0 and 88 %.')
    Object.assign(request, { proposed: ProposedValue, sent: company.now() })
  },
}
