interface Access {
  roles?: string[]
  /** The modules that the login offers. */
  flags?: string[]
  /** Roles and flags of the rows before that these people don't have. */
  without?: string[]
}

/** Who has which roles and flags. The rows add up: everybody's, the company's, the person's, the person's in that company. */
const table: Record<string, Access> = {
  everybody: {
    roles: ['employee'],
    flags: [
      'Attendance',
      'AttendanceTooltip',
      'Claim',
      'DigitalIdMobile',
      'DigitalScan',
      'EmployeeConnect',
      'EmployeeDirectory',
      'Form16',
      'Helpdesk',
      'HolidayList',
      'Investment',
      'KelvoLearn',
      'LMS',
      'MyCompensation',
      'OKR',
      'Payroll',
      'PMS',
      'Recruitment',
      'RNR',
      'socialwall',
      'Talent Card',
      'Tax',
      'TimeCard',
      'TnA',
      'TransferOrder',
      'Travel',
    ],
  },

  DEMO: { flags: ['tax2win'] },

  // The bank appraises roles.
  AMBRA: { without: ['PMS'] },

  E1011: { flags: ['KelvoLearnApp'], without: ['PMS', 'RNR', 'KelvoLearn'] },

  M1001: { roles: ['manager', 'orgokrmanager'], flags: ['LifeCertificate', 'qrcodemobile'] },

  H1001: {
    roles: ['manager', 'admin', 'setup role', 'deviceadmin', 'okradmin'],
    flags: ['EResignHRCall', 'LifeCertificate', 'qrcodemobile'],
  },

  '0012345': { roles: ['manager'], flags: ['qrcodemobile'] },

  // The bank gave this one an M-PIN; the others set their own.
  'AMBRA E1004': { roles: ['bank user'], without: ['employee'] },

  'AMBRA E1002': { roles: ['IPanelMembers'] },
  'AMBRA E1012': { roles: ['iPanelCMember'] },
  'AMBRA M1001': { roles: ['IPanelMembers', 'iPanelCMember'] },

  'AMBRA P1001': { roles: ['pensioner'], without: ['employee'] },
  'AMBRA P1002': { roles: ['pensioner'], without: ['employee'] },
  'AMBRA P1003': { roles: ['pensioner', 'separated'], without: ['employee'] },
  'AMBRA P1004': { roles: ['pensioner'], without: ['employee'] },
}

/** A flag that was taken away is "N"; one that was never given is missing. */
export function accessOf(company: string, code: string) {
  const roles = new Set<string>()
  const flags: Record<string, 'Y' | 'N'> = {}
  for (const who of ['everybody', company, code, `${company} ${code}`]) {
    const row = table[who] ?? {}
    for (const role of row.roles ?? []) roles.add(role)
    for (const flag of row.flags ?? []) flags[flag] = 'Y'
    for (const name of row.without ?? []) if (!roles.delete(name)) flags[name] = 'N'
  }
  return { roles: [...roles], flags }
}
