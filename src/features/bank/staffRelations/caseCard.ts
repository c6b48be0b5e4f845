import { dotted } from '#base/lines'
import { avatar } from '#ui/person'
import { listCard } from '../staffCards'
import { type Somebody, statusBadge } from './caseParts'
import { type Card, reloading } from './subItem'

interface Options {
  values?: Record<string, unknown>
  action?: string
  /** Gives whether the case has changed. */
  open: (reload: () => unknown) => Promise<boolean | undefined>
}

/** Whose case it is and where it stands, with the button that opens it. */
export const caseCard =
  (row: Somebody & { status: string }, { values, action = 'View details', open }: Options): Card =>
  reload =>
    listCard({
      picture: avatar(row.fullName, row.photo),
      title: row.fullName || '-',
      detail: dotted(row.employeeCode, row.designation),
      badges: [statusBadge(row.status)],
      values,
      actions: [[action, reloading(reload, () => open(reload))]],
    })
