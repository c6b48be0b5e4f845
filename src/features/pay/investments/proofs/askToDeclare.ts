import { confirm } from '#frame/popups'
import { type AnyView, t } from '#frame/view'
import { hasChanges } from '../declaration/draft'
import { submitDeclaration } from '../declaration/undertaking'
import { showInvestmentDetails } from '../openSection'
import { type ProofEntry, voucherCode } from '../records'
import { currentDeclaration, openDraft } from '../store'

/** The types of these entries that have no amount yet. A voucher may have its own under another name, beside it. */
const undeclared = (entries: ProofEntry[]) =>
  currentDeclaration().collectionData.flatMap(({ investmentTypes, totalDeclaredValue }) =>
    investmentTypes.filter(
      type =>
        entries.some(entry => entry.InvestmentTypeId === type.InvestmentTypeId) &&
        type.isAmountTold &&
        !Number(type.DeclaredAmount) &&
        !(type.Invest_Type_Code === voucherCode && totalDeclaredValue.gt(0)),
    ),
  )

/** Who has submitted proofs takes the declaration for submitted, too. */
export async function askToDeclare(page: AnyView, entries: ProofEntry[]) {
  const isWanted = async (title: string, btnText: string) =>
    !!(await confirm({ title, btnText, cancelText: t('Later') })) && !page.signal.aborted
  const types = undeclared(entries)
  const [first] = types
  if (first) {
    const names = types.map(({ InvestmentDesc }) => InvestmentDesc).join(', ')
    if (await isWanted(t('No amount is declared yet for {names}.', { names }), t('Declare it')))
      showInvestmentDetails(first.SectionId, 'one')
  } else if (
    hasChanges(openDraft()) &&
    (await isWanted(t('Your declaration is not submitted yet.'), t('Submit')))
  )
    await submitDeclaration(page)
}
