/** The pages that need no login; the table of the others comes with the first of them. */
export const openRoutes = {
  user_login: { page: 'userLogin', open: true },
  forgot_password: { page: 'forgotPassword', open: true },
  unlockUser: { page: 'unlockUser', open: true },
  setQuickPin: { page: 'setQuickPin', open: true },
  scanDigitalID: { page: 'scanDigitalID', open: true },
  faceAttendanceScanning: { page: 'faceAttendanceScanning', open: true },
} as const satisfies Record<string, Route>

export interface Route {
  /** The page's name, which is also the name of its file. */
  page: keyof Pages
  /** It needs no login. */
  open?: true
}
