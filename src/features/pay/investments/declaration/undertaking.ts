import { t } from '#base/translate'
import { navigate } from '#frame/pages'
import { showPopup, tell } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import type { AnyView } from '#frame/view'
import { aborted } from '#server/errors'
import { submitDeclarationAPICall } from '../investments.server'
import { showInvestmentDetails } from '../openSection'
import { currentDeclaration, investments, isClosed, refreshDeclaration, settleDraft } from '../store'
import { gathered } from './gather'
import { faultyIdOf } from './typeRow'

/** Accepting it sends the declaration. Gives true where it is sent. */
const undertake = () =>
  showPopup('agreement', {
    title: t('Employee undertaking'),
    paragraphs: [
      t(
        'I declare that what I have stated is correct and complete, and that I will make these investments and payments within the financial year.',
      ),
      t(
        'I will hand in the proofs in time and tell my employer of any change. Any tax, interest or penalty that follows from a wrong statement is mine to pay.',
      ),
    ],
    async send() {
      // It may have been open over night.
      if (isClosed()) {
        tell('The declaration window is closed')
        throw aborted()
      }
      // Another device may have sent other changes: these go beside them.
      await refreshDeclaration()
      await submitDeclarationAPICall(gathered(currentDeclaration()))
      settleDraft()
      toastrMessage({ type: 'success', message: t('Declaration submitted') })
    },
  })

/** Ends the declaration, wherever the user is, and shows what was sent. */
export async function submitDeclaration({ signal }: AnyView) {
  const { collectionData } = currentDeclaration()
  const faulty = collectionData.find(({ investmentTypes }) => investmentTypes.some(faultyIdOf))
  if (faulty) return showInvestmentDetails(faulty.SectionId, 'one')
  if (!(await undertake())) return
  investments().set({ declaring: undefined })
  await showPopup('form12bbPopupView', { dataModel: await refreshDeclaration() })
  if (!signal.aborted) navigate('investmentDashboard', { replace: true })
}
