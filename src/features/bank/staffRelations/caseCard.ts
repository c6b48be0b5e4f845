import { dotted } from '#base/lines'
import { avatar } from '#ui/person'
import { listCard } from '../staffCards'
import { caseBadge, type Somebody } from './caseParts'
import { type CaseCard, reloading } from './subItem'

interface Options {
  values?: Record<string, unknown>
  action?: string
  /** Gives whether the case has changed. */
  open: (reload: () => unknown) => Promise<boolean | undefined>
}

/** Whose case it is and where it stands, with the button that opens it. */
export function caseCard(
  row: Somebody & { status: string },
  { values, action = 'View details', open }: Options,
): CaseCard {
  const { fullName, photo, employeeCode, designation, status } = row
  const shown = [fullName, photo, employeeCode, designation, status]
  const card: CaseCard = reload =>
    listCard({
      picture: avatar(fullName, photo),
      title: fullName || '-',
      detail: dotted(employeeCode, designation),
      badges: [caseBadge(status)],
      values,
      actions: [[action, reloading(reload, () => open(reload))]],
    })
  // A list that is asked for anew keeps the cards that show the same. Contacts are written in another cipher each time.
  return Object.assign(card, { toJSON: () => JSON.stringify([shown, values, action]) })
}
