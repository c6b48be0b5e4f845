/*
 * Tests the suite from the outside and through its request functions. Most tests build a suite
 * from small made-up feature files, so that one rule at a time shows without the real features.
 * Those about replies go through `suite.answer` by way of `serving`, while those about requests
 * and people call the functions on a company directly.
 */
import { expect, test } from 'vitest'
import { type Company, personInCare, personOf } from './company'
import { type Answers, Features } from './features'
import { addRequest, decide, type NewRequest, requestsOf, sendAgain, waitsFor } from './requests'
import { bare, good, refuse, Suite } from './suite'

const suiteOf = (files: Record<string, Answers>) => new Suite(new Features(files))

/** A company of these micro-services alone, and a way to ask them. */
function serving(microService: Answers['microService'] & {}) {
  // Every key is listed as open, so `ask` needs no token; without that each call would end in a
  // 401. `ask` gives the parsed body of a good response and the bare status of any other.
  const suite = suiteOf({ 'own.ts': { microService, open: Object.keys(microService) } })
  const ask = async (key: string) => {
    const { response } = await suite.answer(new Request(`/suite/mservices/${key}`))
    return response.ok ? response.json() : response.status
  }
  return { suite, ask }
}

/**
 * Two claims made without `more` are equal in every field, which the tests of ids build on.
 */
const claim = (more?: Partial<NewRequest>): NewRequest => ({
  employee: 'E1001',
  module: 'CLAIM',
  subModule: 'Hotel',
  applied: 1,
  from: '2026-05-04',
  to: '2026-05-04',
  details: {},
  ...more,
})

test('two answers to one key stop the start, naming both files', () => {
  // The two keys differ only in case, and still count as one.
  const [one, other] = [{ microService: { getList: () => 1 } }, { microService: { getlist: () => 2 } }]
  expect(() => suiteOf({ 'one.ts': one, 'other.ts': other })).toThrow(/getlist.* one\.ts .* other\.ts/)
})

test('a prefix tells two requests of one key apart, and a star takes the rest of the path', async () => {
  const { ask } = serving({
    withdraw: () => 'a case',
    'scholarship/withdraw': () => 'a scholarship',
    'scholarship/types/*': ({ key }) => key,
  })
  expect((await ask('withdraw')).data).toBe('a case')
  expect((await ask('scholarship/withdraw')).data).toBe('a scholarship')
  expect((await ask('scholarship/types/7')).data).toBe('scholarship/types/7')
  // The star belongs to `scholarship/types/`, so a sibling path isn't caught by it and stays
  // unanswered.
  expect(await ask('scholarship/other')).toBe(404)
})

test('an answer can carry a message and a total, be bare, or refuse', async () => {
  const { ask } = serving({
    page: () => good([1], { message: 'Saved', totalCount: 40 }),
    kinds: () => bare(['a']),
    closed: () => refuse('Closed'),
  })
  expect(await ask('page')).toEqual({ code: 1, data: [1], message: 'Saved', totalCount: 40 })
  expect(await ask('kinds')).toEqual(['a'])
  // A refusal is still an HTTP success: `ask` gives a body with code 0 here, not a status.
  expect(await ask('closed')).toEqual({ code: 0, data: null, message: 'Closed' })
})

test('a test alters or replaces a reply without touching the records', async () => {
  const rows = [{ name: 'Holi' }]
  const { suite, ask } = serving({ days: () => good(rows, { totalCount: 1 }) })
  // The braces matter: the function gives undefined, so the copy that it changed is sent. A value
  // returned from it would replace the data.
  suite.alter('days', ([first]) => {
    first.name = null
  })
  suite.trouble('days', { reply: { Message: 'Odd' } })
  // The trouble is met first and used up by one request, so the second one reaches the real
  // answer, with its alteration and its total.
  expect(await ask('days')).toEqual({ Message: 'Odd' })
  expect(await ask('days')).toMatchObject({ data: [{ name: null }], totalCount: 1 })
  expect(rows).toEqual([{ name: 'Holi' }])
})

test('another file moves no id of a request, and two of one id name both files', () => {
  const own = { requests: () => [claim({ remark: 'own' }), claim({ remark: 'own' })] }
  const ids = (files: Record<string, Answers>) => {
    const company = suiteOf(files).company('DEMO')
    addRequest(company, claim({ remark: 'own' }))
    return requestsOf(company).flatMap(({ id, remark }) => (remark ? [id] : []))
  }
  const alone = ids({ 'own.ts': own })
  // Two equal claims from the file and a third added later all need ids of their own.
  expect(new Set(alone).size).toBe(3)
  // The other file's claim has no remark, so `ids` leaves it out and only the ids of `own` are
  // compared.
  expect(ids({ 'earlier.ts': { requests: () => [claim({ applied: 0 })] }, 'own.ts': own })).toEqual(alone)
  const seven = { requests: () => [claim({ id: '7' })] }
  expect(() => ids({ 'one.ts': seven, 'other.ts': seven })).toThrow(/7: in one\.ts and in other\.ts/)
})

test('a returned request starts anew, and its feature hears of every decision', () => {
  const heard: string[] = []
  const company = suiteOf({
    'claims.ts': {
      decided: {
        'claim/hotel': (_, { status }, decision) => heard.push(`${decision.status}, now ${status}`),
        'claim/meals': () => heard.push('another kind'),
      },
    },
  }).company('DEMO')
  const request = addRequest(company, claim({ approvers: ['M1001', 'H1001'] }))
  // The first of two approvers leaves the request pending, and the lower-case code shows that case
  // doesn't matter.
  decide(company, request.id, { status: 'Approved', by: 'm1001' })
  decide(company, request.id, { status: 'Returned', by: 'H1001' })
  expect(() => decide(company, request.id, { status: 'Approved', by: 'H1001' })).toThrow('decided already')
  // Sending again begins with the first approver, although M1001 had approved it before the
  // return.
  expect(waitsFor(sendAgain(company, request.id))).toBe('M1001')
  expect(() => sendAgain(company, request.id)).toThrow('Only a returned request')
  // Nobody decides on this one, yet it is heard as approved at once. The refused third decision
  // above leaves no entry in `heard`.
  addRequest(company, claim({ employee: 'H1001' }))
  expect(heard).toEqual(['Approved, now Pending', 'Returned, now Returned', 'Approved, now Approved'])
})

test('people are found in any case, with the roles and flags of their company', () => {
  const suite = suiteOf({})
  const [demo, bank] = ['DEMO', 'AMBRA'].map(code => suite.company(code)) as [Company, Company]
  // E1004 exists in both companies, with other roles in each, so a person has to be looked up in
  // the right one.
  expect(personOf(demo, 'e1004')).toMatchObject({ roles: ['employee'], flags: { tax2win: 'Y', PMS: 'Y' } })
  expect(personOf(bank, 'E1004').roles).toEqual(['bank user'])
  expect(personOf(bank, 'E1011').flags).toMatchObject({ PMS: 'N' })
  expect(personOf(bank, 'E1011').flags).not.toHaveProperty('tax2win')
  // A manager reaches somebody of the team; a colleague asking for the same person is turned away.
  expect(personInCare(demo, personOf(demo, 'M1001'), 'e1001').code).toBe('E1001')
  expect(() => personInCare(demo, personOf(demo, 'E1002'), 'E1001')).toThrow('not in your team')
})
