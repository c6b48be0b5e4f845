/*
 * Serves the code of conduct with its question and documents, and records what employees declare.
 * Declarations live in one map per company, which `acceptCodeOfConduct` writes to; this relies on
 * `declarationsOf` giving the same map at each call.
 */
import type { Acceptance } from '#features/company/codeOfConduct/codeOfConduct.server'
import { addressOf, samples } from '#suite/files'
import { type Answers, kept } from '#suite/suite'

/** What the employees have declared, by their codes; only the accountant has yet to do it. */
export const declarationsOf = kept(
  ({ people }) =>
    new Map<string, Acceptance>(
      people
        .filter(({ code }) => code !== 'E1012')
        .map(({ code }) => [code, { Answer: 'no', FamilyMembers: [] }]),
    ),
)

/**
 * The names under UploadedDocument are what the download is asked for by, and they match the
 * samples at the end of the file. Keep the two in step.
 */
export const core: Answers['core'] = {
  getDafaultData: ({ company }) => ({
    configAndDesc: {
      FamilyMember: 'true',
      Question: `Does a member of your family work at ${company.name}?`,
      Description:
        '<p>We treat each other and our customers with respect, keep what is confidential to ourselves, and accept no gifts from suppliers.</p><p>Whoever sees a breach tells the manager or the ethics line, 1800 209 4455. Nobody gets into trouble for an honest report.</p>',
    },
    downloadFiles: [
      {
        Description: 'Code of conduct',
        UploadedDocument: 'Code of conduct.pdf',
        IsPreview: 'Y',
        IsDownload: 'Y',
      },
      { Description: 'Gifts and invitations', UploadedDocument: 'Gifts.pdf', IsPreview: 'Y', IsDownload: '' },
    ],
  }),
  getCodeOfConductDownload: ({ body }) => ({
    sasurl: `${addressOf(body.fileName)}?sig=demo`,
  }),
  // A second declaration by the same person replaces the first, since the map is keyed by code.
  // Just these two fields are taken over from the body.
  acceptCodeOfConduct({ company, person, body }) {
    const { Answer, FamilyMembers } = body as Acceptance
    declarationsOf(company).set(person.code, { Answer, FamilyMembers })
  },
}

export const microService: Answers['microService'] = {
  // Each colleague is one string, such as "M1001 - Sanjay Kulkarni"; the asker is left out.
  getCocEmpList: ({ company, person }) =>
    company.people
      .filter(({ code }) => code !== person.code)
      .map(({ code, firstName, lastName }) => `${code} - ${firstName} ${lastName}`),
}

export const files = samples('Code of conduct.pdf', 'Gifts.pdf')
