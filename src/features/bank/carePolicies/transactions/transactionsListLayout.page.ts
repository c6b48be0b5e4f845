import { view } from '#frame/slot'
import { type ChosenPolicy, PolicyPage } from '../policyPage'

declare global {
  interface Pages {
    transactionsListLayout: TransactionsPage
  }
}

export default class TransactionsPage extends PolicyPage {
  protected content = (policy: ChosenPolicy) => view('policyReqListView', policy)
}
