declare global {
  /** The logged-in user, as the login reply and later requests fill it. */
  interface User {
    authToken?: string
    mServiceJWT?: string
    mServiceJWTParse?: { exp: number; role?: string | string[]; SubscriptionName?: string }
    signUpID?: string
    TokenValue?: string
    company_name?: string
    EmployeeCode?: string
    EmpCode?: string
    Empcode?: string
    employee_code?: string
    Salutation?: string
    FirstName?: string
    middleName?: string
    MiddleName?: string
    LastName?: string
    Email?: string
    WorkEmail?: string
    MobileNo?: string
    EmployeePhoto?: string
    Designation?: string
    Location?: string
    LastLogin?: string
    RoleDescription?: string
    StatusCode?: string
    DateofJoining?: string
    loginHost?: string
    multiShiftKey?: string
    TeamCount?: number
  }
}

/** Nobody is logged in while this is undefined. */
export let user: User | undefined

export function setUser(record: User | undefined) {
  user = record
}

/** A claim of the user's micro-service token; the empty text where there is none. */
export const getTokenClaims = (name: string): unknown =>
  (user?.mServiceJWTParse as Record<string, unknown> | undefined)?.[name] ?? ''
