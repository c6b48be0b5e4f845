import { view } from '#frame/slot'
import { type ChosenPolicy, PolicyPage } from '../policyPage'

export default class TransactionsPage extends PolicyPage {
  protected content = (policy: ChosenPolicy) => view('policyReqListView', policy)
}
