/*
 * Answers the app's requests for HR policies, common questions and news, and draws the policy
 * documents as PDFs on request. The lists send short rows, and the detail calls find an entry by
 * its position through byId. A document link carries the policy's hrSubpolicyName, and the files
 * handler finds the policy again by that same name. Policies and questions are fixed, while the
 * news takes its dates and one of its texts from the company.
 */
import { openedAt } from '#suite/calendar'
import { pdf } from '#suite/pdf'
import { dayFirst } from '#suite/sent'
import { type Answers, HttpError, refuse } from '#suite/suite'

/**
 * The name is percent-encoded, so 'Travel policy' gives
 * '/suite/files/handbook/Travel%20policy.pdf' before the query. Only a hrSubpolicyName or
 * 'Insurance form' leads to a document; the handler below answers 404 for other names.
 */
const file = (name: string) => `/suite/files/handbook/${encodeURIComponent(name)}.pdf?sig=demo`

/**
 * Ids come from the position: 'Leave' is 1, 'Travel' is 2. byId counts on this, so a row put in
 * the middle shifts the ids of those after it.
 */
const policies = [
  [
    'Leave',
    'Who gets how much leave, and how to apply',
    'Leave policy 2026',
    '<p>Everybody has 8 days of casual leave, 10 days of sick leave and 21 days of earned leave a year.</p><ul><li>Apply for casual leave a day ahead.</li><li>Sick leave of more than two days needs a certificate.</li><li>Up to 45 days of earned leave are carried over.</li></ul>',
  ],
  [
    'Travel',
    'Tickets, hotels and daily allowance',
    'Travel policy',
    '<p>Book through the travel desk at least five days ahead. The daily allowance is ₹1,200 in metros and ₹800 elsewhere.</p>',
  ],
  [
    'Working from home',
    'For whose work the plant is not needed',
    'Work from home policy',
    '<p>Up to six days a month, agreed with the manager. On Mondays everybody is at the plant.</p>',
  ],
  [
    'Prevention of sexual harassment',
    'Where to turn, and what happens then',
    'POSH policy',
    '<p>Write to any member of the internal committee. Every complaint is heard within seven days and stays confidential.</p>',
  ],
  [
    'Safety at the machines',
    'Shoes, guards and what to do in an accident',
    'Safety manual',
    '<p>No machine runs without its guard. Safety shoes are worn from the gate on.</p>',
  ],
].map(([hrPolicyName, policyDescriptionOne, hrSubpolicyName, policyDescription], index) => ({
  hrPolicyDetlsId: index + 1,
  hrPolicyName: hrPolicyName!,
  policyDescriptionOne,
  hrSubpolicyName,
  policyDescription: policyDescription!,
  relatedDocName: file(hrSubpolicyName!),
}))

/**
 * Numbered by position like the policies. The insurance form linked here belongs to no policy, so
 * the files handler has to let its name through separately.
 */
const answers = [
  [
    'When is the salary paid?',
    'On the last working day',
    '<p>The payslip is in the app on the same day.</p>',
    '',
  ],
  [
    'How do I add my child to the health insurance?',
    'Within 30 days of birth',
    '<p>Add your child under My profile, Family, with the birth certificate. The card comes by post.</p>',
    file('Insurance form'),
  ],
  [
    'I forgot to punch in. What now?',
    'Regularize the day',
    '<p>Open Attendance, tap the day and choose Regularize. You can do so twice a month.</p>',
    '',
  ],
].map(([faqName, faqSubName, faqDescription, relatedDocName], index) => ({
  faqID: index + 1,
  faqName: faqName!,
  faqSubName,
  faqDescription: faqDescription!,
  relatedDocName,
}))

/**
 * Id '2' reads index 1. A missing id gives NaN, '0' gives -1 and '99' runs past the end; all three
 * find undefined and are refused.
 */
const byId = <T>(list: T[], id?: string) => list[Number(id) - 1] ?? refuse('This entry no longer exists.')

export const microService: Answers['microService'] = {
  // Taking the two long fields out by name leaves the rest for the row, so a field added to the
  // policies shows up in this list too.
  getHrPolicyList: () => policies.map(({ policyDescription, relatedDocName, ...policy }) => policy),
  getHrPolicyDetail: ({ query }) => byId(policies, query.Id),
  getFaqs: () => answers.map(({ faqID, faqName }) => ({ faqID, faqName })),
  getFAQDetailById: ({ query }) => ({ faqList: [byId(answers, query.Id)] }),
  getNewsAndArticles({ company }) {
    // 86,400,000 milliseconds are one day, so day(4) is four days before openedAt(company).
    const day = (ago: number) => dayFirst(openedAt(company) - ago * 86_400_000)
    return [
      {
        newsTitle: 'Solar roof of plant 2 goes live',
        newsDate: day(4),
        relatedDocName: null,
        newsDescription: `<p>From this week the sun runs a third of our looms. ${company.name} saves 1,100 tonnes of coal a year.</p>`,
      },
      {
        newsTitle: '500 days without an accident',
        newsDate: day(26),
        relatedDocName: null,
        newsDescription:
          '<p>Thank you to everybody who looks twice. There are sweets in the canteen on Friday.</p>',
      },
    ]
  },
}

/** The paragraphs of a formatted text. */
const plain = (html = '') =>
  html
    .replaceAll('<li>', '<li>- ')
    .split(/<[^>]+>/)
    .filter(text => text.trim())

export const files: Answers['files'] = {
  'handbook/*'({ company, key }) {
    // The key 'handbook/Travel policy.pdf' leaves 'Travel policy', which must match
    // hrSubpolicyName exactly, capitals included.
    const name = key.split('/')[1]!.replace('.pdf', '')
    const policy = policies.find(({ hrSubpolicyName }) => hrSubpolicyName === name)
    if (!policy && name !== 'Insurance form') throw new HttpError(404, 'No such file')
    // The description is cut at its tags, so '<p>A</p><ul><li>B</li></ul>' becomes the lines 'A'
    // and '- B'. The insurance form has no policy, hence no paragraphs, and its PDF ends after the
    // company name and a blank line.
    return pdf(name, [company.name, '', ...plain(policy?.policyDescription)])
  },
}
