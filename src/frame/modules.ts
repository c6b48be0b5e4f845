import { settings } from '#session/settings'
import type { routes } from './routes'
import { isBuilt, loadScreen } from './screens'

type Page = (typeof routes)[keyof typeof routes]['page']

const performance: Page[] = ['newPMSDashboard', 'pmsV3dashboard', 'pmsV3NewGoalPanel']
const roster: Page[] = ['elcOAS', 'rosterEmployeeDetails', 'rosterTeamDetails']
const travel: Page[] = ['travel', 'createTravelRequest', 'travelHistory']
const lifeCertificate: Page[] = ['lifeCertificateLayout']

/** The pages of each feature, by the name under which other features ask for it. */
const features = {
  home: ['home'],
  HelpDesk: ['helpDesk', 'supportChat'],
  taxModule: ['taxComputation'],
  paySlipModule: ['paySlips'],
  cocModule: ['coc'],
  TNAModule: ['mySwipes', 'applyLeave', 'regularizeLayout'],
  TeamAttendanceModule: ['teamAttendance'],
  HolidayListModule: ['holidayList'],
  OASModule: ['oas'],
  InterviewModule: ['interviewModule'],
  faceAttendance: ['faRegistrationListLayout', 'faImagesDetailsLayout'],
  SOCModule: ['SOCEvaluationLayout', 'SOCCheckListLayout'],
  transferModule: ['showReporteesLayout', 'showAttributesLayout'],
  appFeedbackModule: ['AppFeedbackLayout'],
  TwitterModule: ['twitterNotifications'],
  MedallionsModule: ['medallion'],
  transactionHistory: ['transaction'],
  CLAIM: ['claims', 'claimsList', 'claimForm', 'claimVouchers'],
  travels: travel,
  travelsQuarvel: travel,
  Biometric: ['biometricDashboard'],
  EmpCreation: ['approvals'],
  referral: ['referalList', 'referCandidate'],
  timecard: ['timecardLayout'],
  deviceDetailsSettings: ['deviceDetailsModule', 'deviceBindMPinModule'],
  assetsManagement: ['assetsDashboard'],
  QRCodeBaseAttendance: ['QRCodeAttendanceList', 'QREmployeeDetails'],
  eSeparation: ['eSeparationDashboard', 'eResignationFormLayout'],
  eSeparationInitiate: ['eSepMenuInitiate'],
  eSeparationHrRevoke: ['eSeparationHrRevoke', 'eSeparationHrRevokeForm'],
  eSeparationRevokeApproval: ['eSepApprovalRevokeForm'],
  eSepManagerInitiate: ['eSepManagerInitiate'],
  taxRegime: ['taxRegime', 'taxSimulatorLayout', 'calculateTax'],
  investmentModule: ['investmentDashboard', 'investmentDetails', 'addProof'],
  hrPolicy: ['hrHandbook'],
  PMS: performance,
  OKR: ['okrDashboard', 'okrObjectiveDetails'],
  TalentCard: [...performance, 'talentProfile'],
  rnr: ['rnrLiveFeed', 'rnrV2Dashboard', 'rnrDashboardLayout'],
  socialWall: ['socialWallLayout', 'socialWallApprovalLayout'],
  Form16: ['Form16'],
  powerBi: ['powerBiReports'],
  deviceMapping: ['settings', 'deviceMapping', 'notificationSettings', 'setupModule', 'changeTheme'],
  roster,
  myTeam: roster,
  notificationHistory: ['notificationsHistoryList'],
  chat: ['recentChats', 'chatLayout', 'chatContactList'],
  positionManagement: ['pmDashboardLayout'],
  pmLifeCycle: ['pmLifeCycleDashboardLayout'],
  myTransferOrder: ['myTransferOrderLayout'],
  intraOrgDashboard: ['intraOrgTransferDashboardLayout'],
  transferOrderInititation: ['transferOrderInitiationLayout'],
  scholarshipDetails: ['scholarshipLayout', 'approveRejectReqLayout'],
  interviewPanelDetails: ['interviewPanel'],
  lifeCertificateDetails: lifeCertificate,
  lifeCertificate,
  ambraCare: ['ambraCareLayout', 'healthCareServicesLayout', 'transactionsListLayout'],
  welfare: ['welfareDashboardLayout', 'stayListLayout'],
  loadCDSFiles: ['cdsDashboard', 'cdsCommonLayout'],
  loadSundriesFiles: ['sundriesDashboard', 'sundriesCommonLayout'],
} satisfies Record<string, Page[]>

/** Gets the pages' code, in the editions in force; what is still to come is left out. */
const load = (pages: Page[]) =>
  Promise.all(pages.filter(page => isBuilt('page', page)).map(page => loadScreen('page', page)))

/** Each settles when its feature's pages are here, so that they open at once. */
export const modules = Object.fromEntries(
  Object.entries(features).map(([name, pages]) => [name, () => load(pages)]),
) as Record<keyof typeof features, () => Promise<unknown>>

const ahead = {
  PMS: [],
  DEV: ['forgotPassword', 'AppFeedbackLayout'],
  PRODUCTION: ['forgotPassword', 'approvals'],
} satisfies Record<string, Page[]>

/** Gets what a user is likely to need next. */
export const fetchAhead = () => load(ahead[settings.temlatingMode ?? 'PRODUCTION']).catch(() => {})
