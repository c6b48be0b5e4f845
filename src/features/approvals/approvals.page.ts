import { Inbox } from './inbox'

declare global {
  interface Pages {
    approvals: Approvals
  }
}

export default class Approvals extends Inbox {
  protected readonly pageName = 'approvals'
}
