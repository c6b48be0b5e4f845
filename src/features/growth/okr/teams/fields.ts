/*
 * Builds the two fields that the team forms share: a search for an employee and a select of roles.
 * The caller binds them to its form; the employee's choices are searched for as text is entered,
 * while the roles come from a `Fetched` that the caller owns.
 */
import { html, t } from '#frame/view'
import { type Choice, type Select, select } from '#ui/choices'
import { avatar } from '#ui/person'
import { type Entry, searchField } from '#ui/searchList'
import { type Fetched, failedLine } from '#ui/states'
import { findTeamMembers } from './teams.server'

/** Its value is the employee's code. */
export type OkrEmployee = Entry & { value: string; photo: string }

interface EmployeeField {
  id: string
  label: string
  value: OkrEmployee | undefined
  error?: string
  isRequired?: boolean
  onChange: (employee: OkrEmployee | undefined) => void
}

export const employeeField = (options: EmployeeField) =>
  searchField<OkrEmployee>({
    ...options,
    noMatch: t('Nobody found'),
    picture: ({ label, photo }) => avatar(label, photo),
    // Members found become entries whose code serves twice: as the value that is sent and as the
    // detail that tells people of the same name apart.
    choices: async text =>
      (await findTeamMembers(text)).map(({ memberCode, memberName, memberPhoto }) => ({
        value: memberCode,
        label: memberName,
        detail: memberCode,
        photo: memberPhoto,
      })),
  })

/**
 * Until the roles are there, or when loading failed, the select holds only its disabled "Select"
 * entry; a failure is told in the line below.
 */
export const roleField = (roles: Fetched<Choice[]>, options: Omit<Select, 'label' | 'choices'>) => html`
  ${select({
    ...options,
    label: t('Role'),
    isRequired: true,
    choices: [{ value: '', label: t('Select'), isDisabled: true }, ...(roles.value ?? [])],
  })}
  <small>${t('Leaders and admins may add members and change roles.')}</small>
  ${failedLine(roles, t('The roles did not load'))}`
