/*
 * Defines a single-record section of statutory numbers on tab 1 and adds it to one company's
 * profile only.
 */
import { digitsOf } from '#suite/company'
import type { Answers } from '#suite/suite'
import { field, type Section, sectionsOf } from '../configuration'

const statutory: Section = {
  id: 121,
  tabId: 1,
  code: 'StatutoryDetails',
  name: 'Statutory details',
  fields: [
    field.text('PFNumber', 'Provident fund number'),
    field.text('ESICNumber', 'ESIC number'),
    field.text('MendicalInsurance', 'Medical insurance number'),
    field.text('UAN', 'UAN'),
  ],
  // Both numbers are built from the person's code, so seeding again gives the same ones.
  seed: ({ code }) => [
    {
      PFNumber: `PU/PUN/31204/${digitsOf({ code })}`,
      ESICNumber: null,
      UAN: `10094417${digitsOf({ code })}`,
    },
  ],
}

export const setUp: Answers['setUp'] = company => {
  // For other companies `findSection` gets no section from here.
  if (company.code === 'NEXT') sectionsOf(company).push(statutory)
}
