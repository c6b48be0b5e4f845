/*
 * Adds three sections to tab 7 of a company's profile, each with its fields, sample rows and way
 * of writing a row out. `setUp` pushes the sections and fills the master lists under the same
 * codes that the list fields use, so a code renamed in one place must be renamed in the other. The
 * seeds hold descriptions; `idsOf` looks these up in the lists when a row is written and sends the
 * id, or null where it finds none. The answer about an additional language stands apart and reads
 * no section.
 */
import type { Company } from '#suite/company'
import type { Answers } from '#suite/suite'
import { field, isNewcomer, mandatory, type Section, sectionsOf, type Values } from '../configuration'
import { idOf, mastersOf, numbered, places } from '../masters'

/** These records go out with their choices' ids. */
const idsOf = (company: Company, values: Values, names: Record<string, string>) =>
  Object.fromEntries(
    Object.entries(names).map(([name, code]) => [name, idOf(company, code, values[code]) || null]),
  )

const common = { tabId: 7 }

const sections: Section[] = [
  {
    ...common,
    id: 811,
    code: 'Skills',
    name: 'Skills',
    rowsBy: 'SkillSet',
    fields: [
      mandatory(field.list('Technology', 'Technology')),
      mandatory(field.list('SkillSet', 'Skill set')),
      field.list('SkillLevel', 'Level'),
      field.text('Experience', 'Months of experience', 'Max(3),numeric'),
    ],
    // Only E1001 starts with rows. The second leaves the optional level and experience null, so
    // both the filled and the empty form occur.
    seed: ({ code }) =>
      code === 'E1001'
        ? [
            { Technology: 'Spinning', SkillSet: 'Ring frames', SkillLevel: 'Expert', Experience: '84' },
            {
              Technology: 'Data analysis',
              SkillSet: 'Process control charts',
              SkillLevel: null,
              Experience: null,
            },
          ]
        : [],
    // These pairs are spread over the default ones, which carry the field's own value under its
    // code with a small first letter. So `technology` and `skillLevel` turn from text into ids,
    // while the id of `SkillSet` goes out as `skillSetID`. The undefined `skillSet` overrides the
    // default text, and JSON leaves it out.
    written: (values, company) => ({
      ...idsOf(company, values, {
        technology: 'Technology',
        skillSetID: 'SkillSet',
        skillLevel: 'SkillLevel',
      }),
      skillSet: undefined,
    }),
  },
  {
    ...common,
    id: 812,
    code: 'Qualifications',
    name: 'Qualifications',
    rowsBy: 'EduQualification',
    fields: [
      mandatory(field.list('EduQualification', 'Qualification')),
      mandatory(field.text('Institute', 'Institute', 'Min(3),Max(60),text')),
      field.list('StartYear', 'Year of joining'),
      mandatory(field.list('PassingYear', 'Year of passing')),
      field.document('UploadedDocument', 'Certificate'),
    ],
    seed: ({ code }) =>
      code === 'E1001'
        ? [
            {
              EduQualification: "Bachelor's degree",
              Institute: 'Kochi College of Technology',
              StartYear: '2009',
              PassingYear: '2013',
            },
          ]
        : [],
    // The key equals the default one for this field, so the id takes the place of the description;
    // the other fields go out as they are.
    written: (values, company) => idsOf(company, values, { eduQualification: 'EduQualification' }),
  },
  {
    ...common,
    id: 821,
    code: 'Languages',
    name: 'Languages',
    rowsBy: 'LanguageID',
    fields: [
      mandatory(field.list('LanguageID', 'Language')),
      field.tick('CanRead', 'Read'),
      field.tick('CanWrite', 'Write'),
      field.tick('CanSpeak', 'Speak'),
    ],
    seed: person =>
      isNewcomer(person) ? [] : [{ LanguageID: 'English', CanRead: true, CanWrite: true, CanSpeak: true }],
    written: (values, company) => idsOf(company, values, { languageID: 'LanguageID' }),
  },
]

export const setUp: Answers['setUp'] = company => {
  // The same section objects are pushed for every company that is set up, so changing one in place
  // would change it for all of them.
  sectionsOf(company).push(...sections)
  const levels = numbered('Beginner', 'Practised', 'Expert')
  const qualifications = numbered('Diploma', "Bachelor's degree", "Master's degree", 'Doctorate')
  const languages = numbered('English', 'Hindi', 'Malayalam', 'Marathi', 'Tamil')
  // Gives 1950 to 2099, as 1950 + 149 is the last. Each year is its own id, so id and description
  // agree.
  const years = Array.from({ length: 150 }, (_, index) => ({
    id: 1950 + index,
    description: String(1950 + index),
  }))
  // Some lists stand under two codes but are one array, so an entry added through `SkillLevel`
  // also appears under `Level`.
  Object.assign(mastersOf(company), {
    Technology: numbered('Spinning', 'Dyeing', 'Data analysis'),
    SkillSet: places({
      1: ['Carding', 'Ring frames'],
      2: ['Colour matching', 'Effluent treatment'],
      3: ['Spreadsheets', 'Process control charts'],
    }),
    SkillLevel: levels,
    Level: levels,
    EduQualification: qualifications,
    Qualification: qualifications,
    LanguageID: languages,
    Language: languages,
    StartYear: years,
    PassingYear: years,
  })
}

export const microService: Answers['microService'] = {
  // A newcomer gets null, not an empty list. For others, a null value still gives a row, with its
  // label and no description.
  getAdditionalLanguage: ({ person }) =>
    isNewcomer(person)
      ? null
      : Object.entries({ 'Knowledge of Hindi': 'Working knowledge', 'Hindi examination passed': null }).map(
          ([label, value]) => ({ attributeTypeDescription: label, attributeTypeUnitDescription: value }),
        ),
}
