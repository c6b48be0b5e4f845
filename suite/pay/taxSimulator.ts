/*
 * Lets a person compare the year's tax under both regimes and then choose one. The ids of the
 * fields sent by getTaxSimulator are the element names that calculatTax looks for in the XML it
 * gets back. Calculating stores nothing; submitTaxRegime alone changes the kept choices, which
 * getTaxSimulator then shows as the history and the present regime.
 */
import { writeDay } from '#base/days'
import { todayOf } from '#suite/calendar'
import { type Company, nameOf, type Person } from '#suite/company'
import { type Answers, refuse } from '#suite/suite'
import { previousPayOf, reliefsOf, rentalIncomeOf } from './declared'
import { grossOf, panOf, taxOn, thisYear, totalOf } from './payroll'
import { choicesOf, type Regime, regimeOf } from './regimes'

const attributesOf = (company: Company, person: Person) => ({
  'Employee Name': nameOf(person),
  'Employee Code': person.code,
  'PAN No.': panOf(person),
  Designation: person.designation,
  Department: person.department,
  'Date of joining': writeDay(person.joined, 'D MMM YYYY'),
  Location: person.location,
  Grade: null,
  Company: company.name,
})

const selfDeclarationContent = [
  'I have compared my tax under both regimes, and I choose this one for the present financial year.',
  'I know that under the new regime my investments, rent and housing loan do not lower my tax.',
  'The figures that I have given are true, and I answer for any tax that falls short.',
]

/** Reads the figures of a data set; one that is empty or missing is 0. */
function figuresOf(xml: unknown) {
  // The dot matches no line break, so the data set has to come on one line, with nothing around
  // it.
  const [, elements] =
    String(xml).match(/^<NewDataSet><TaxSimulator>(.*)<\/TaxSimulator><\/NewDataSet>$/) ??
    refuse('The figures could not be read.')
  return (id: string) => {
    // Number reads an empty text as 0 but no grouping commas, so "1,50,000" is refused, while
    // "1200.5" is rounded to 1201.
    const figure = Number(elements!.match(`<${id}>([^<]*)</${id}>`)?.[1] ?? 0)
    return Number.isNaN(figure) ? refuse('Please enter amounts in figures.') : Math.round(figure)
  }
}

export const microService: Answers['microService'] = {
  // Editable figures of 0 are sent as null, and an element that comes back empty counts as 0
  // again.
  getTaxSimulator: ({ company, person }) => ({
    attributes: Object.entries(attributesOf(company, person)).map(([name, value]) => ({
      attributeTypeDescription: name,
      attributeTypeUnitDescription: value,
    })),
    fields: [
      {
        controlId: 'GrossSalary',
        label: 'Gross salary',
        value: grossOf(person, thisYear(company)).toLocaleString('en-IN'),
        isEditable: false,
      },
      {
        controlId: 'OtherIncome',
        label: 'Other income, such as net rent',
        value: rentalIncomeOf(company, person) + previousPayOf(company, person).income || null,
        isEditable: true,
      },
      ...reliefsOf(company, person).map(({ id, name, declared }) => ({
        controlId: id,
        label: name,
        value: declared || null,
        isEditable: true,
      })),
    ],
    selfDeclarationContent,
    historyData: choicesOf(company, person).map(({ regime, on }) => ({
      regime,
      submittedOn: writeDay(on, 'DD/MM/YYYY'),
    })),
    presentRegime: regimeOf(company, person),
  }),
  calculatTax({ company, person, body }) {
    const figure = figuresOf(body.XmlVariable)
    // The salary is taken from the payroll again, so a GrossSalary in the request has no effect.
    const income = grossOf(person, thisYear(company)) + figure('OtherIncome')
    // Only the declared amount is replaced. A relief keeps its limit, and taxOn cuts a higher
    // figure down to it.
    const reliefs = reliefsOf(company, person).map(relief => ({ ...relief, declared: figure(relief.id) }))
    const under = (regime: Regime) => {
      const { exemptions, taxable, tax, cess, total } = taxOn(income, regime, reliefs)
      return {
        grossSalary: income,
        exemptions: totalOf(exemptions),
        taxableIncome: taxable,
        incomeTax: tax,
        cess,
        totalTax: total,
      }
    }
    // With an income of 1,300,000 and no reliefs, the old regime taxes 1,250,000: 187,500 and a
    // cess of 7,500. The new one taxes 1,225,000: the slabs give 63,750, but the tax stops at the
    // 25,000 above the free limit, and the cess is 1,000.
    return { oldRegime: under('Old'), newRegime: under('New') }
  },
  submitTaxRegime({ company, person, body: { regime } }) {
    if (regime !== 'Old' && regime !== 'New') return refuse('Please choose a tax regime.')
    // The newest choice must stand first, because regimeOf takes the first one that fits the year.
    choicesOf(company, person).unshift({ regime, on: todayOf(company) })
  },
}
