/*
 * Gives for a page's name the title of its header, the menu entry to mark and the codes that
 * change the header. It is plain data: nothing here carries out a code, so a new one in
 * `HeaderCode` has no effect until the reader of the table knows it. `HeaderRow` fixes the order
 * within a row, title first, then menu entry, then codes. As some codes outlast their page, a row
 * alone doesn't tell how its page will look; the pages opened before count as well. The route
 * table is imported as a type only and isn't loaded from here.
 */
import { textMessages } from '#base/texts'
import type { routes } from './routes'

/**
 * How a page's header differs from the usual one. "Bell" is the way to Pending Actions, "hist" to the notifications.
 * What begins with `hist`, `footer`, `title` or `placeholder`, and the toggle's icon, holds on the pages after it too,
 * until one of their rows says otherwise.
 */
export type HeaderCode =
  | 'search'
  | 'noBottomMenu'
  | 'noHeader'
  | 'noMenuButton'
  | 'noBell'
  | 'addShown'
  | 'toggleShown'
  | 'gridIcon'
  | 'listIcon'
  | 'keepBottomMenu'
  | 'keepMenuButton'
  | 'keepTitle'
  | 'keepBell'
  | 'keepSearchButton'
  | 'keepAddButton'
  | 'keepSearchText'
  | 'keepToggle'
  | 'untranslated'
  | 'histBySelvane'
  | 'histHidden'
  | 'tripStart'
  | 'footerHidden'
  | 'footerShown'
  // A tap on the title opens the menu; and no longer.
  | 'titleMenu'
  | 'titleUnhooked'
  | `placeholder:${string}`

/** A menu entry that further pages of its feature mark, too. */
export type MenuKey =
  | 'home'
  | 'employee_search'
  | 'leaves'
  | 'approvals'
  | 'notification'
  | 'attendance'
  | 'teamAttendance'
  | 'holiday'
  | 'pay_slips'
  | 'tax'
  | 'investmentDashboard'
  | 'tweets'
  | 'help_desk'
  | 'claims'
  | 'claims_new'
  | 'pms'
  | 'travel'
  | 'LMS'

/** A page's own `headerTitle` goes before the title. */
type HeaderRow = readonly [title: string, menu?: MenuKey | '', ...codes: HeaderCode[]]

/**
 * Takes the union of all route entries, keeps those whose `open` has the literal type `true`, and
 * reads their page names. An entry without `open`, or with one widened to `boolean`, drops out of
 * `Extract`, and its page then needs a row. So opening a route makes the row of its page optional,
 * and closing it makes the compiler ask for the row again. A page that several routes share counts
 * as open as soon as one of them is. An optional row, where there is one, is still held to the
 * form of `HeaderRow`.
 */
type OpenPage = Extract<(typeof routes)[keyof typeof routes], { open: true }>['page']

/** The compiler asks for a row for every page behind the login: without one it would wear the title of the last. */
type Headers = Record<Exclude<keyof Pages, OpenPage>, HeaderRow> & Partial<Record<OpenPage, HeaderRow>>

/**
 * The texts are read once, while this module loads, so they must be in place by then; a text
 * replaced later doesn't reach the rows. The placeholder of `deviceDetailsModule` is joined at the
 * same moment. Codes can't follow the title directly: `settings` may end after it, but
 * `applyLeave` has to fill the menu's place before 'titleMenu'. For codes that last, think of the
 * way to a page: after `home` the footer is hidden, `okrDashboard` shows it again, and `settings`,
 * which says nothing of it, keeps whichever came last.
 */
const { messages } = textMessages

/** In the groups of the route table. */
export const headers: Headers = {
  // Logging in and account security
  forgotPassword: ['', '', 'noHeader', 'noBottomMenu', 'keepTitle'],
  changePassword: ['Change password'],

  // Home, notifications and company information
  home: ['KelvoHR', 'home', 'histBySelvane', 'tripStart', 'footerHidden', 'untranslated'],
  landingPage: ['', '', 'keepTitle'],
  notifications: [messages.pendingActions, 'notification', 'noBell', 'search', 'histBySelvane'],
  notificationsHistoryList: [messages.notifications, '', 'titleMenu'],
  twitterNotifications: [messages.tweets, 'tweets', 'keepBottomMenu', 'histBySelvane'],
  coc: ['', '', 'noHeader', 'noBottomMenu', 'keepTitle'],
  hrHandbook: ['Publication', '', 'footerHidden', 'untranslated', 'titleMenu'],

  // Settings, devices and feedback
  settings: [messages.settings],
  changeTheme: ['Theme'],
  configuration: [messages.appConfiguration, '', 'titleMenu'],
  notificationSettings: [messages.notificationSetting, '', 'titleMenu'],
  setupModule: [messages.moduleConfig, '', 'titleMenu'],
  deviceBindMPinModule: ['Devices with M-PIN'],
  deviceDetailsModule: [
    messages.deviceDetails,
    '',
    'search',
    `placeholder:${messages.searchNameCodeId}`,
    'titleMenu',
  ],
  deviceMapping: ['Device Mapping', '', 'footerHidden', 'titleMenu'],
  AppFeedbackLayout: [messages.appFeedback, '', 'search'],

  // Reports, chat bot and assets
  powerBiReports: ['Reports', '', 'noBottomMenu', 'footerHidden', 'titleMenu'],
  Bot: [messages.chatBots, '', 'keepToggle'],
  assetsDashboard: [messages.assetDashboard, '', 'titleMenu'],

  // Attendance and leave
  mySwipes: [messages.attendance, 'attendance', 'histBySelvane'],
  applyLeave: ['Apply Leaves', '', 'titleMenu'],
  regularizeLayout: ['Regularize'],
  holidayList: [messages.holidayList, 'holiday', 'keepSearchText', 'histBySelvane'],
  leaveEncashment: [messages.leaveEncashmentTitle, '', 'footerHidden', 'titleMenu'],
  dutyResumptionLayout: ['Duty Resumption', '', 'untranslated'],

  // Marking attendance: work locations, attendance sheet and kiosks
  changeLocation: [messages.locationRequest, '', 'noBottomMenu'],
  oas: [messages.rezov, '', 'footerHidden'],
  QRCodeAttendanceList: [messages.qrEmployeeList, '', 'noBottomMenu', 'search', 'titleMenu'],
  QREmployeeDetails: [messages.employeeDetails, '', 'noMenuButton', 'titleMenu'],
  biometricDashboard: [messages.biometricAttendance],
  faRegistrationListLayout: ['Face Attendance', '', 'footerHidden', 'titleMenu'],
  faImagesDetailsLayout: ['Image Details', '', 'footerHidden', 'titleMenu'],

  // Time card, team attendance and roster
  timecardLayout: [messages.timeCard, '', 'titleMenu'],
  teamAttendance: [messages.teamAttendance, 'teamAttendance', 'histBySelvane'],
  elcOAS: [messages.roster],
  rosterTeamDetails: ['Team Roster'],
  elcOASAttendanceDetails: ['Attendance details'],
  rosterEmployeeDetails: ['Employee Roster', '', 'noBottomMenu', 'footerHidden', 'titleMenu'],

  // Approvals and own requests
  approvals: [messages.pendingActions, 'approvals', 'noBottomMenu', 'noBell', 'search', 'histBySelvane'],
  transaction: [messages.transactionHistory, '', 'search'],

  // Expense claims
  claims: [messages.claims, 'claims', 'tripStart'],
  claimsList: [messages.claims, 'claims_new', 'tripStart'],
  claimForm: [messages.claims, 'claims_new'],
  applyClaims: ['Apply Expense', 'claims', 'untranslated'],
  claimVouchers: [messages.claims, 'claims_new'],
  ltaClaim: [messages.lta],
  medicalClaim: ['Apply Expense', 'claims', 'untranslated'],
  threeInOneClaim: ['Apply Expense', 'claims', 'untranslated'],
  fiveInOneClaim: ['Apply Expense', 'claims', 'untranslated'],
  entertainmentClaim: ['Apply Expense', 'claims', 'untranslated'],
  furnitureClaimLayout: ['Apply Expense', 'claims', 'untranslated'],
  honorariumRequestClaim: ['Apply Expense', 'claims', 'untranslated'],
  honorariumClaim: ['Apply Expense', 'claims', 'untranslated'],
  outOfPocketClaim: ['Apply Expense', 'claims', 'untranslated'],
  travel_voucher: [messages.travelClaims],
  travelClaim: [messages.travelClaim, '', 'noBottomMenu'],
  travel_claims: [
    messages.travelClaims,
    '',
    'keepBell',
    'keepSearchButton',
    'keepAddButton',
    'keepSearchText',
    'keepToggle',
  ],

  // Travel requests
  travel: [messages.travel, 'travel', 'search', 'tripStart'],
  createTravelRequest: [messages.travelRequest, 'travel'],
  travelHistory: [messages.travelHistory, '', 'tripStart'],
  travelHistoryLayout: [messages.travelHistory, 'travel', 'search', 'tripStart'],

  // Pay, tax and investments
  paySlips: [messages.payslips, 'pay_slips', 'histBySelvane'],
  vpf: [messages.vpf],
  taxComputation: [messages.tax, 'tax', 'histBySelvane'],
  taxRegime: [messages.taxSimulator, '', 'keepMenuButton', 'titleMenu'],
  taxSimulatorLayout: [messages.taxSimulator],
  calculateTax: ['Tax calculation'],
  Form16: [messages.form16, '', 'keepMenuButton', 'keepSearchButton'],
  investmentDashboard: [messages.investment, 'investmentDashboard'],
  investmentDetails: [messages.investmentDetails],
  addProof: [messages.proofEntry],

  // Employee profile
  myprofile: [messages.myProfile],
  aboutMe: [messages.aboutMe],
  co_ordinates: [messages.coordinates],
  family: [messages.family],
  id_proofs: [messages.idProofs],
  skillsAndQualifications: [messages.skillQualification],
  residential: [messages.residential],
  furniture: [messages.furniture],
  undertaking: [messages.undertaking],
  employmentHistory: ['Employment history'],
  puSetting: ['Privacy settings'],
  ePms: ['Performance'],
  documents: ['Documents'],

  // Directory, referrals and interviews
  employeeSearch: [messages.employeeSearch, 'employee_search', 'search', 'histBySelvane'],
  customEmployeeSearch: ['Employee Search'],
  referalList: [messages.refferedEmployees, '', 'toggleShown', 'listIcon', 'titleMenu'],
  referCandidate: [messages.refferCandidate, '', 'titleMenu'],
  interviewModule: [messages.interview, '', 'keepBottomMenu', 'search'],
  interviewPanel: ['Interview Panel', '', 'footerHidden', 'titleMenu'],
  empCreation: ['Employee Creation'],

  // Chat, social wall and greetings
  recentChats: [messages.chat, '', 'noBottomMenu', 'titleMenu'],
  chatContactList: [messages.selectContact, '', 'titleMenu'],
  chatLayout: [messages.name, '', 'noBottomMenu', 'titleMenu'],
  socialWallLayout: ['Social wall', '', 'footerHidden', 'titleMenu'],
  socialWallApprovalLayout: ['Moderation', '', 'footerHidden'],
  socialModule: [messages.social],
  greetingsLayout: [messages.greetings],

  // Help desk and tickets
  helpDesk: [messages.helpDesk, 'help_desk', 'search', 'addShown'],
  supportChat: [messages.helpDesk, 'help_desk', 'noBottomMenu'],
  elvora: ['Tickets', '', 'addShown', 'footerHidden', 'titleMenu'],

  // Performance: dashboards, goals and tasks
  newPMSDashboard: [messages.goals, 'pms'],
  pmsdashboard: [messages.pms],
  pmsBadges: ['Badges'],
  pmsstardashboard: ['Star dashboard'],
  pmsCompleteGoalsList: ['Completed goals'],
  myPMS: ['My performance'],
  pmsGoalDetails: ['Goal details'],
  newGoalPanel: ['PMS Actions', '', 'titleMenu'],
  goalsList: [messages.goalList, '', 'titleMenu'],
  createNewGoal: [messages.goals, '', 'titleMenu'],
  pmsGoalsMainList: [messages.pmsboard],
  pmsGoalsList: [messages.pmsGoals],
  pmsAddEditGoalLayout: [messages.perspectives],
  saveGoals: [messages.goals],
  pmsTaskList: [messages.taskList, 'home', 'search', 'titleMenu'],
  pmsCreateTask: [messages.createTask, 'pms', 'noMenuButton', 'titleUnhooked'],

  // Performance: evaluation and feedback
  evaluateGoals: [messages.evaluation, '', 'titleMenu'],
  evaluateGoalsDetails: ['Goals Evaluation'],
  pmsGoalEvaluationLayout: [messages.evaluation],
  goalEvalFeedback: ['Goal evaluation'],
  pmsRequestFeedBack: ['Request feedback'],
  competency: [messages.competencies],
  competencyEvaluation: [messages.competencies],
  compEvalViewMode: [messages.competencies],
  othersFeedback: [messages.feedback, '', 'titleMenu'],
  pmsAgile: [messages.agile, '', 'titleMenu'],

  // Performance, third and fourth generation
  pmsV3dashboard: [messages.pms],
  pmsV3NewGoalPanel: [messages.pmsV3board],
  pmsV3AddEditGoalLayout: ['Goals'],
  pmsV3SaveGoals: [messages.goals],
  pmsV3AprRejGoalLayout: ['Goals approval', '', 'footerHidden', 'titleMenu'],
  pmsV3ManagerGoalsLayout: [messages.myManagerGoals],
  myTeamGoalsLayout: ['Team Goals', '', 'footerHidden', 'titleMenu'],
  pmsV3GoalsWithTaskLayout: ['Goal View', '', 'footerHidden', 'titleMenu'],
  pmsV3GoalEvaluationLayout: ['Evaluation', '', 'footerHidden', 'titleMenu'],
  pmsV3GoalEvalFeedback: ['Goal evaluation'],
  pmsV3CompetencyEvaluation: [messages.competencies],
  pmsV3CompEvalViewMode: [messages.competencies],
  pmsV3DummyLayout: ['Evaluation'],
  pmsV4GoalEvaluationLayout: ['Evaluation'],
  pmsV4MatrixGoalEvaluationLayout: ['Evaluation'],
  pmsV4MatrixGoalListLayout: ['Goal evaluation'],
  pmsV4MatrixAddEditGoalLayout: ['Goals'],
  pmsV4MatrixSaveGoals: [messages.goals],
  pmsV4MatrixAprRejGoalLayout: ['Goals approval', '', 'footerHidden', 'titleMenu'],
  questionerLayout: ['Questionnaire', '', 'footerHidden', 'titleMenu'],

  // Objectives and key results, talent card
  okrDashboard: ['OKR Dashboard', '', 'footerShown', 'titleMenu'],
  okrCardLayout: ['OKRs', '', 'footerHidden', 'titleMenu'],
  okrActivityLayout: ['Activities', '', 'footerHidden', 'titleMenu'],
  okrObjectiveDetails: ['Objective Details', '', 'footerShown', 'titleMenu'],
  createKraLayout: ['Create objective', '', 'footerHidden', 'titleMenu'],
  okrCheckInLayout: ['Check in', '', 'footerHidden', 'titleMenu'],
  okrCommentsLayout: ['OKR comments', '', 'noBottomMenu', 'noMenuButton', 'footerShown', 'titleMenu'],
  okrMyTeamsLayout: ['My Teams', '', 'footerShown', 'titleMenu'],
  okrTeamMembersLayout: ['Members', '', 'footerShown', 'titleMenu'],
  addTeamLayout: ['Add Team', '', 'footerHidden', 'titleMenu'],
  addTeamMemberLayout: ['Add members', '', 'footerHidden', 'titleMenu'],
  talentProfile: ['My Growth', '', 'footerHidden', 'untranslated', 'titleMenu'],
  talentContactList: [messages.employeeSearch, '', 'search', 'footerHidden', 'placeholder:Name or code'],

  // Learning: induction of new joiners
  LMSWelcomeLayout: [messages.watchVideo, 'LMS', 'search'],
  LMSdocumentLayout: [messages.codeOfConduct, 'LMS', 'search'],
  LMSQuizLayout: [messages.quiz, 'LMS', 'search'],
  LMSFeedbackLayout: [messages.feedback, 'LMS', 'search'],

  // Learning: courses and their activities
  LMSDashBoard: [messages.dashboard, 'LMS', 'search'],
  LMSCourseCategories: [messages.categories, 'LMS', 'keepBottomMenu', 'search'],
  LMSCourseDetails: [messages.courses, 'LMS', 'search'],
  LMSCourseActivitiesLayout: [messages.courseActivity, 'LMS', 'search'],
  LMSLearningPlanLayout: [messages.myLearningPlan, 'LMS', 'search'],
  LMSLessonActivityLayout: [messages.lessons, 'LMS', 'search'],
  LMSPresentationActivityLayout: [messages.docs, 'LMS', 'keepBottomMenu', 'search'],
  LMSVideoActivityLayout: [messages.video, 'LMS', 'keepBottomMenu', 'search'],
  LMSAudioActivityLayout: [messages.audio, 'LMS', 'keepBottomMenu', 'search'],
  LMSUrlActivityLayout: [messages.urls, 'LMS', 'keepBottomMenu', 'search'],
  LMSSurveyActivityLayout: [messages.survey, 'LMS', 'keepBottomMenu', 'search'],
  LMSScormActivityLayout: [messages.scorm, 'LMS', 'keepBottomMenu', 'search'],
  LMSHvpLayout: [messages.hvp, 'LMS', 'keepBottomMenu', 'search'],
  LMSQuizActivityLayout: [messages.quiz, 'LMS', 'keepBottomMenu', 'search'],
  LMSFeedbackActivityLayout: [messages.feedback, 'LMS', 'keepBottomMenu', 'search'],
  f2fSessionLayout: [messages.sessions, 'LMS', 'search'],
  LMSScormPlayerLayout: [messages.scormPlayer, 'LMS', 'search'],
  LMSIltFeedSessions: [messages.iltSessions, 'LMS', 'keepBottomMenu', 'search'],
  lmsAssignmentList: [messages.assignmentList, 'LMS', 'keepBottomMenu', 'search'],
  lmsAssignment: [messages.assignmrntLogs, 'LMS', 'keepBottomMenu', 'search'],
  lmsAddEditAssignment: [messages.addEditAssignment, 'LMS', 'keepBottomMenu', 'search'],
  LMSTakePhotographs: [messages.photos, 'LMS'],
  LMSTrophiesLayout: [messages.trophies, 'LMS', 'keepBottomMenu', 'search'],
  LMSLeaderboardLayout: [messages.leaderboard, 'LMS', 'keepBottomMenu', 'search'],
  lmsNotificationLayout: [messages.notifications, 'LMS', 'keepBottomMenu', 'search'],
  LMSMyTeam: [messages.myTeam, 'LMS', 'search'],

  // Learning: trainers and observation checklists
  LMSTrainerDashboardLayout: [messages.trainerDashboard, 'LMS', 'search'],
  LMSTrainersMenu: [messages.trainerMenu, 'LMS', 'keepBottomMenu', 'search'],
  LMSTrainingCalendarLayout: [messages.trainingCalendar, 'LMS', 'search'],
  LMSMarkAttendence: [messages.markAttendance, 'LMS', 'search'],
  LMSJournal: [messages.generateJournal, 'LMS', 'keepBottomMenu', 'search'],
  lmsGalleryLayout: [messages.photos, 'LMS', 'keepBottomMenu', 'search'],
  LMSHistoricalDataLayout: [messages.historicalData, 'LMS', 'keepBottomMenu', 'search'],
  SOCEvaluationLayout: [messages.traineeSOCList, 'LMS', 'search'],
  SOCCheckListLayout: [messages.socCheckList, 'LMS', 'search'],

  // Rewards: badges, live feed and leader board
  rnrV2Dashboard: [messages.rnrDashboardNew, '', 'histHidden'],
  rnrDashboardLayout: [messages.rewards],
  rnrLiveFeed: [messages.liveFeed],
  allocateMedal: [messages.giveBadge],
  allocatedBadgeDetailLayout: [messages.rnrBadgeDetails, '', 'histHidden'],
  rnrLeaderBoard: [messages.leaderboard],
  rnrLeaderBoardProfile: [messages.rnrDetails],
  rnrEoMLayout: [messages.starOftheBranch],
  rnrNominateEoM: [messages.nomination],
  medallion: [messages.medallion, '', 'keepToggle'],

  // Rewards: awards and nominations
  rnrAwardDashboard: [messages.awardDashboard, '', 'histHidden'],
  rnrAllAward: [messages.allAwards, '', 'histHidden'],
  rnrAwardWinners: [messages.wallOfFame, '', 'histHidden'],
  rnrAwardDetails: [messages.awardDetials, '', 'histHidden'],
  rnrAwarNominees: [messages.awardNominees, '', 'histHidden'],
  rnrAwardNominationForm: [messages.addNominees],
  rnrCreateTeamLayout: [messages.createTeam],
  rnrNomineeDetailsLayout: ['Nominee details'],
  rnrAwardApproval: ['Approval'],
  rnrAwardHistoryLayout: ['Award history'],
  rnrTeamDetailsLayout: [messages.teamDetails],
  rnrJuryMemberLayout: [messages.juryMembers, '', 'histHidden'],
  rnrFinalizeNomination: [messages.finalize, '', 'histHidden'],

  // Separation
  eSeparationDashboard: [messages.eSepHeaderText1, '', 'titleMenu'],
  eResignationFormLayout: [messages.eResignMenuIcon, '', 'titleMenu'],
  eResignationChecklistLayout: [messages.eResignCheckList, '', 'titleMenu'],
  eSeparationLeaveDetails: [messages.eResignLeave, '', 'titleMenu'],
  eSeparationLoanDetails: ['Loan details'],
  eSeparationAttendanceView: [messages.attendance],
  eSeparationTransactionDetails: [messages.eResignTransaction, '', 'titleMenu'],
  eSeparationSelfRevoke: [messages.eResignSelfRevoke, '', 'titleMenu'],
  eSeparationHrRevoke: [messages.eResignHrRevoke, '', 'titleMenu'],
  eSeparationHrRevokeForm: [messages.eResignHrRevoke, '', 'titleMenu'],
  eSepApprovalRevokeForm: [messages.eSepRevokeApproval, '', 'noMenuButton', 'titleMenu'],
  eSepManagerInitiate: ['Manager Initiation', '', 'untranslated', 'titleMenu'],
  eSepMenuInitiate: [messages.eInitiateMenuIcon, '', 'titleMenu'],

  // Positions and transfers
  pmDashboardLayout: [messages.transfer, '', 'footerHidden', 'titleMenu'],
  showReporteesLayout: [messages.transfer],
  showAttributesLayout: [messages.initateTransfer],
  pmLifeCycleDashboardLayout: [messages.lifeCycleDashboard, '', 'footerHidden', 'titleMenu'],
  intraOrgTransferDashboardLayout: [messages.intrOrgDashboard, '', 'footerHidden', 'titleMenu'],
  transferOrderInitiationLayout: ['Transfer Order Initiation', '', 'footerHidden', 'titleMenu'],
  myTransferOrderLayout: ['My Transfer Order', '', 'footerHidden', 'titleMenu'],

  // Pensioners, life certificate and organ donation
  pensionerDashboardLayout: [messages.pensionerDashboard, '', 'footerHidden', 'titleMenu'],
  lifeCertificateLayout: ['Life certificate', '', 'footerHidden', 'titleMenu'],
  pensionerOrganDashboardLayout: ['Organ Donation', '', 'footerHidden', 'titleMenu'],
  pensionerOrganDonationLayout: ['Organ Donation Pledge', '', 'footerHidden', 'titleMenu'],

  // Health-care policies
  ambraCareLayout: ['Health Care Services', '', 'footerHidden', 'titleMenu'],
  assistPolicyLayout: ['Health Care Services', '', 'footerHidden', 'titleMenu'],
  carePolicyLayout: ['Health Care Services', '', 'footerHidden', 'titleMenu'],
  healthCareServicesLayout: ['Health Care Services', '', 'footerHidden', 'titleMenu'],
  elitePolicyLayout: ['Health Care Services', '', 'footerHidden', 'titleMenu'],
  transactionsListLayout: ['View All Transactions', '', 'footerHidden', 'titleMenu'],

  // Welfare, holiday homes and scholarships
  welfareDashboardLayout: ['Welfare Dashboard', '', 'footerHidden', 'titleMenu'],
  stayListLayout: ['Stay Booking List', '', 'footerHidden', 'titleMenu'],
  scholarshipLayout: ['Scholarship', '', 'footerHidden', 'titleMenu'],
  approveRejectReqLayout: ['Approve/Reject Requests', '', 'footerHidden', 'titleMenu'],

  // Role appraisal and staff relations
  cdsDashboard: [messages.cdsDashboardTitle],
  cdsCommonLayout: [messages.cdsCommonHeaderTitle],
  cdsAssignGoalsLayout: [messages.pmsV4AssignGoalTitle],
  cdsCIFTagLayout: [messages.cdsCifTagging],
  cdsRevaRolesLayout: ['Close Role'],
  sundriesDashboard: [messages.sundriesDashboardTitle],
  sundriesCommonLayout: [messages.sundriesCommonHeaderTitle, '', 'noBell'],
}
