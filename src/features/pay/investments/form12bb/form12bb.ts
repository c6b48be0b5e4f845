/*
 * Turns a declaration into the printable statement. The data goes through two steps: partsOf sorts
 * the claims into titled lists of label and value, then part draws each list as a table, and
 * form12bb sets the tables between a heading and a signed footer. Nothing is stored or fetched
 * here, so the result depends on the declaration passed in, the language and today's date.
 */
import './form12bb.css'
import { today, writeDay } from '#base/days'
import { html, t } from '#frame/view'
import { amount, money } from '#ui/money'
import { paper } from '#ui/paper'
import { lendersOf, typesOf } from '../declaration/draft'
import { isComputed } from '../declaration/formula'
import { lenderTypeName } from '../declaration/lenders'
import {
  housingLoan,
  type InvestmentDeclaration,
  type InvestmentSection,
  type Lender,
  sectionIds,
  voucherCode,
} from '../records'

/**
 * An undefined or empty value is allowed: part prints a dash for it, so a missing detail keeps its
 * row.
 */
type Line = [label: string, value: string | undefined]

const lenderLines = (lender: Lender): Line[] => [
  [t('Name of the lender'), lender.LenderName],
  [t('Address of the lender'), lender.LenderAddress],
  [t('PAN of the lender'), lender.LenderPan],
  [t('Type of the lender'), lenderTypeName(lender)],
]

/**
 * Used for the interest part alone. The lenders listed under other claims get the four plain
 * lines.
 */
const housingLenderLines = (lender: Lender): Line[] => [
  ...lenderLines(lender),
  [t('Interest on this loan'), money(lender.F)],
]

/**
 * One type with the voucher code makes the whole section count as travel, so its other claimed
 * types are listed in part 2 as well.
 */
const isTravel = ({ investmentTypes }: InvestmentSection) =>
  investmentTypes.some(type => type.Invest_Type_Code === voucherCode)

/**
 * Whatever is neither travel nor named in sectionIds lands in part 4. An id added to sectionIds
 * therefore takes its section out of this part.
 */
const isDeduction = (section: InvestmentSection) =>
  !isTravel(section) && !Object.values(sectionIds).includes(section.SectionId)

/** The form's parts, each with its lines. */
function partsOf(declaration: InvestmentDeclaration): [title: string, lines: Line[]][] {
  const { collectionData: sections, EmployeeDetails: employee, form12B: landlord } = declaration
  // Computed types are left out, and so are those whose amount is missing or zero, since neither
  // passes gt(0). Each type that stays gives its own line, followed by four lines for each of its
  // lenders: a type with two lenders gives 1 + 2 × 4 = 9 lines.
  const claimed = (isWanted: (section: InvestmentSection) => boolean) =>
    sections
      .filter(isWanted)
      .flatMap(section => section.investmentTypes)
      .filter(type => !isComputed(type) && amount(type.DeclaredAmount)?.gt(0))
      .flatMap((type): Line[] => [
        [type.InvestmentDesc, money(type.DeclaredAmount)],
        ...lendersOf(declaration, type.InvestmentTypeId).flatMap(lenderLines),
      ])
  // Rent is the total of a whole section, while the interest below is the amount of a single type.
  // Either may be absent, and its line then stays without a figure.
  const rent = sections.find(section => section.SectionId === sectionIds.rent)
  const interest = typesOf(declaration).find(type => type.InvestmentTypeId === housingLoan)
  return [
    [
      t('Employee'),
      [
        [t('Name of the employee'), employee.EmpName],
        [t('PAN of the employee'), employee.PanNo],
        [t('Financial year'), employee.FinYear],
      ],
    ],
    [
      `1. ${t('House rent allowance')}`,
      [
        [t('Rent paid to the landlord'), money(rent?.totalDeclaredValue)],
        [t('Name of the landlord'), landlord?.LandlordName],
        [t('Address of the landlord'), landlord?.LandlordAddress],
        [t('PAN of the landlord'), landlord?.LandlordPan],
      ],
    ],
    [`2. ${t('Leave travel concessions or assistance')}`, claimed(isTravel)],
    [
      `3. ${t('Deduction of interest on borrowing')}`,
      [
        [t('Interest payable or paid to the lender'), money(interest?.DeclaredAmount)],
        ...lendersOf(declaration, housingLoan).flatMap(housingLenderLines),
      ],
    ],
    [`4. ${t('Deduction under Chapter VI-A')}`, claimed(isDeduction)],
  ]
}

/**
 * Only the claimed lists can be empty, as the other parts have fixed lines. Keep one tr in the
 * tbody per line: makePdf measures these rows to learn where a page may end.
 */
const part = (title: string, lines: Line[]) => html`<table>
  <thead><tr><th colspan="2" scope="colgroup">${title}</th></tr></thead>
  <tbody>
    ${
      lines.length
        ? lines.map(([label, value]) => html`<tr><th scope="row">${label}</th><td>${value || '–'}</td></tr>`)
        : html`<tr><th colspan="2">${t('Nothing claimed')}</th></tr>`
    }
  </tbody>
</table>`

/** The employee's statement of claims, filled from the declaration. */
export const form12bb = (declaration: InvestmentDeclaration) =>
  paper(
    'form12bb',
    html`
    <header>
      <h2>${t('Form No. 12BB')}</h2>
      <p>${t('(See rule 26C)')}</p>
      <p>${t('Statement showing particulars of claims by an employee for deduction of tax under section 192')}</p>
    </header>
    ${partsOf(declaration).map(([title, lines]) => part(title, lines))}
    <footer>
      <p><b>${t('Verification')}</b></p>
      <p>${t('I certify that the information given above is complete and correct.')}</p>
      <p>${t('Date')}: ${writeDay(today(), 'DD/MM/YYYY')}</p>
      <p class="signature">${declaration.EmployeeDetails.EmpName} (${t('Signature of the employee')})</p>
    </footer>`,
  )
