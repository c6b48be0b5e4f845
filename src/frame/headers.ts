import type { routes } from './routes'

/** How a page's header differs from the usual one. */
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
  | 'footerHidden'
  | 'footerShown'
  // From this page on, a tap on the title opens the menu; and no longer.
  | 'titleMenu'
  | 'titleUnhooked'
  | `placeholder:${string}`

/** The title (a key of `textMessages.messages`, or the text itself), the key of the page's menu entry, codes. */
type HeaderRow = readonly [title: string, menu?: string, ...codes: HeaderCode[]]

type OpenPage = Extract<(typeof routes)[keyof typeof routes], { open: true }>['page']

/** The compiler asks for a row for every page behind the login: without one it would wear the title of the last. */
type Headers = Record<Exclude<keyof Pages, OpenPage>, HeaderRow> & Partial<Record<OpenPage, HeaderRow>>

/** In the groups of the route table. */
export const headers: Headers = {
  // Logging in and account security
  forgotPassword: ['', '', 'noHeader', 'noBottomMenu', 'keepTitle'],
  changePassword: ['Change password'],

  // Home, notifications and company information
  home: ['KelvoHR', 'home', 'histBySelvane', 'footerHidden', 'untranslated'],
  landingPage: ['', '', 'keepTitle'],
  notifications: ['pendingActions', 'notification', 'noBell', 'search', 'histBySelvane'],
  notificationsHistoryList: ['notifications', '', 'titleMenu'],
  twitterNotifications: ['tweets', 'tweets', 'keepBottomMenu', 'histBySelvane'],
  coc: ['', '', 'noHeader', 'noBottomMenu', 'keepTitle'],
  hrHandbook: ['Publication', '', 'footerHidden', 'untranslated', 'titleMenu'],

  // Settings, devices and feedback
  settings: ['settings'],
  changeTheme: ['Theme'],
  configuration: ['appConfiguration', '', 'titleMenu'],
  notificationSettings: ['notificationSetting', '', 'titleMenu'],
  setupModule: ['moduleConfig', '', 'titleMenu'],
  deviceBindMPinModule: ['Devices with M-PIN'],
  deviceDetailsModule: ['deviceDetails', '', 'search', 'placeholder:searchNameCodeId', 'titleMenu'],
  deviceMapping: ['Device Mapping', '', 'footerHidden', 'titleMenu'],
  AppFeedbackLayout: ['appFeedback', '', 'search'],

  // Reports, chat bot and assets
  powerBiReports: ['Reports', '', 'noBottomMenu', 'footerHidden', 'titleMenu'],
  Bot: ['chatBots', '', 'keepToggle'],
  assetsDashboard: ['assetDashboard', '', 'titleMenu'],

  // Attendance and leave
  mySwipes: ['attendance', 'attendance', 'histBySelvane'],
  applyLeave: ['Apply Leaves', '', 'titleMenu'],
  regularizeLayout: ['Regularize'],
  holidayList: ['holidayList', 'holiday', 'keepSearchText', 'histBySelvane'],
  leaveEncashment: ['leaveEncashmentTitle', '', 'footerHidden', 'titleMenu'],
  dutyResumptionLayout: ['Duty Resumption', '', 'untranslated'],

  // Marking attendance: work locations, attendance sheet and kiosks
  changeLocation: ['locationRequest', '', 'noBottomMenu'],
  oas: ['rezov', '', 'footerHidden'],
  QRCodeAttendanceList: ['qrEmployeeList', '', 'noBottomMenu', 'search', 'titleMenu'],
  QREmployeeDetails: ['employeeDetails', '', 'noMenuButton', 'titleMenu'],
  biometricDashboard: ['biometricAttendance'],
  faRegistrationListLayout: ['Face Attendance', '', 'footerHidden', 'titleMenu'],
  faImagesDetailsLayout: ['Image Details', '', 'footerHidden', 'titleMenu'],

  // Time card, team attendance and roster
  timecardLayout: ['timeCard', '', 'titleMenu'],
  teamAttendance: ['teamAttendance', 'teamAttendance', 'histBySelvane'],
  elcOAS: ['roster'],
  rosterTeamDetails: ['Team Roster'],
  elcOASAttendanceDetails: ['Attendance details'],
  rosterEmployeeDetails: ['Employee Roster', '', 'noBottomMenu', 'footerHidden', 'titleMenu'],

  // Approvals and own requests
  approvals: ['pendingActions', 'approvals', 'noBottomMenu', 'noBell', 'search', 'histBySelvane'],
  transaction: ['transactionHistory', '', 'search'],

  // Expense claims
  claims: ['claims', 'claims'],
  claimsList: ['claims', 'claims_new'],
  claimForm: ['claims', 'claims_new'],
  applyClaims: ['Apply Expense', 'claims', 'untranslated'],
  claimVouchers: ['claims', 'claims_new'],
  ltaClaim: ['lta'],
  medicalClaim: ['Apply Expense', 'claims', 'untranslated'],
  threeInOneClaim: ['Apply Expense', 'claims', 'untranslated'],
  fiveInOneClaim: ['Apply Expense', 'claims', 'untranslated'],
  entertainmentClaim: ['Apply Expense', 'claims', 'untranslated'],
  furnitureClaimLayout: ['Apply Expense', 'claims', 'untranslated'],
  honorariumRequestClaim: ['Apply Expense', 'claims', 'untranslated'],
  honorariumClaim: ['Apply Expense', 'claims', 'untranslated'],
  outOfPocketClaim: ['Apply Expense', 'claims', 'untranslated'],
  travel_voucher: ['travelClaims'],
  travelClaim: ['travelClaim', '', 'noBottomMenu'],
  travel_claims: [
    'travelClaims',
    '',
    'keepBell',
    'keepSearchButton',
    'keepAddButton',
    'keepSearchText',
    'keepToggle',
  ],

  // Travel requests
  travel: ['travel', 'travel', 'search'],
  createTravelRequest: ['travelRequest', 'travel'],
  travelHistory: ['travelHistory'],
  travelHistoryLayout: ['travelHistory', 'travel', 'search'],

  // Pay, tax and investments
  paySlips: ['payslips', 'pay_slips', 'histBySelvane'],
  vpf: ['vpf'],
  taxComputation: ['tax', 'tax', 'histBySelvane'],
  taxRegime: ['taxSimulator', '', 'keepMenuButton', 'titleMenu'],
  taxSimulatorLayout: ['taxSimulator'],
  calculateTax: ['Tax calculation'],
  Form16: ['form16', '', 'keepMenuButton', 'keepSearchButton'],
  investmentDashboard: ['investment', 'investmentDashboard'],
  investmentDetails: ['investmentDetails'],
  addProof: ['proofEntry'],

  // Employee profile
  myprofile: ['myProfile'],
  aboutMe: ['aboutMe'],
  co_ordinates: ['coordinates'],
  family: ['family'],
  id_proofs: ['idProofs'],
  skillsAndQualifications: ['skillQualification'],
  residential: ['residential'],
  furniture: ['furniture'],
  undertaking: ['undertaking'],
  employmentHistory: ['myProfile'],
  puSetting: ['myProfile'],
  ePms: ['myProfile'],
  documents: ['myProfile'],

  // Directory, referrals and interviews
  employeeSearch: [
    'employeeSearch',
    'employee_search',
    'search',
    'placeholder:searchByBlood',
    'histBySelvane',
  ],
  customEmployeeSearch: ['Employee Search'],
  referalList: ['refferedEmployees', '', 'toggleShown', 'listIcon', 'titleMenu'],
  referCandidate: ['refferCandidate', '', 'titleMenu'],
  interviewModule: ['interview', '', 'keepBottomMenu', 'search'],
  interviewPanel: ['Interview Panel', '', 'footerHidden', 'titleMenu'],
  empCreation: ['Employee Creation'],

  // Chat, social wall and greetings
  recentChats: ['chat', '', 'noBottomMenu', 'titleMenu'],
  chatContactList: ['selectContact', '', 'titleMenu'],
  chatLayout: ['name', '', 'noBottomMenu', 'titleMenu'],
  socialWallLayout: ['Ambra VOD', '', 'footerHidden', 'titleMenu'],
  socialWallApprovalLayout: ['Moderation', '', 'footerHidden'],
  socialModule: ['social'],
  greetingsLayout: ['greetings'],

  // Help desk and tickets
  helpDesk: ['helpDesk', 'help_desk', 'search', 'addShown'],
  supportChat: ['helpDesk', 'help_desk', 'noBottomMenu'],
  elvora: ['Tickets', '', 'addShown', 'footerHidden', 'titleMenu'],

  // Performance: dashboards, goals and tasks
  newPMSDashboard: ['goals', 'pms'],
  pmsdashboard: ['pms'],
  pmsBadges: ['Badges'],
  pmsstardashboard: ['Star dashboard'],
  pmsCompleteGoalsList: ['Completed goals'],
  myPMS: ['My performance'],
  pmsGoalDetails: ['Goal details'],
  newGoalPanel: ['PMS Actions', '', 'titleMenu'],
  goalsList: ['goalList', '', 'titleMenu'],
  createNewGoal: ['goals', '', 'titleMenu'],
  pmsGoalsMainList: ['pmsboard'],
  pmsGoalsList: ['pmsGoals'],
  pmsAddEditGoalLayout: ['perspectives'],
  saveGoals: ['goals'],
  pmsTaskList: ['taskList', 'home', 'search', 'titleMenu'],
  pmsCreateTask: ['createTask', 'pms', 'noMenuButton', 'titleUnhooked'],

  // Performance: evaluation and feedback
  evaluateGoals: ['evaluation', '', 'titleMenu'],
  evaluateGoalsDetails: ['Goals Evaluation'],
  pmsGoalEvaluationLayout: ['evaluation'],
  goalEvalFeedback: ['Goal evaluation'],
  pmsRequestFeedBack: ['Request feedback'],
  competency: ['competencies'],
  competencyEvaluation: ['competencies'],
  compEvalViewMode: ['competencies'],
  othersFeedback: ['feedback', '', 'titleMenu'],
  pmsAgile: ['agile', '', 'titleMenu'],

  // Performance, third and fourth generation
  pmsV3dashboard: ['pms'],
  pmsV3NewGoalPanel: ['pmsV3board'],
  pmsV3AddEditGoalLayout: ['Goals'],
  pmsV3SaveGoals: ['goals'],
  pmsV3AprRejGoalLayout: ['Goals approval', '', 'footerHidden', 'titleMenu'],
  pmsV3ManagerGoalsLayout: ['myManagerGoals'],
  myTeamGoalsLayout: ['Team Goals', '', 'footerHidden', 'titleMenu'],
  pmsV3GoalsWithTaskLayout: ['Goal View', '', 'footerHidden', 'titleMenu'],
  pmsV3GoalEvaluationLayout: ['Evaluation', '', 'footerHidden', 'titleMenu'],
  pmsV3GoalEvalFeedback: ['Goal evaluation'],
  pmsV3CompetencyEvaluation: ['competencies'],
  pmsV3CompEvalViewMode: ['competencies'],
  pmsV3DummyLayout: ['Evaluation'],
  pmsV4GoalEvaluationLayout: ['Evaluation'],
  pmsV4MatrixGoalEvaluationLayout: ['Evaluation'],
  pmsV4MatrixGoalListLayout: ['Goal evaluation'],
  pmsV4MatrixAddEditGoalLayout: ['Goals'],
  pmsV4MatrixSaveGoals: ['goals'],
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
  talentContactList: ['employeeSearch', '', 'search', 'footerHidden', 'placeholder:Name or code'],

  // Learning: induction of new joiners
  LMSWelcomeLayout: ['watchVideo', 'LMS', 'search'],
  LMSdocumentLayout: ['codeOfConduct', 'LMS', 'search'],
  LMSQuizLayout: ['quiz', 'LMS', 'search'],
  LMSFeedbackLayout: ['feedback', 'LMS', 'search'],

  // Learning: courses and their activities
  LMSDashBoard: ['dashboard', 'LMS', 'search'],
  LMSCourseCategories: ['categories', 'LMS', 'keepBottomMenu', 'search'],
  LMSCourseDetails: ['courses', 'LMS', 'search'],
  LMSCourseActivitiesLayout: ['courseActivity', 'LMS', 'search'],
  LMSLearningPlanLayout: ['myLearningPlan', 'LMS', 'search'],
  LMSLessonActivityLayout: ['lessons', 'LMS', 'search'],
  LMSPresentationActivityLayout: ['docs', 'LMS', 'keepBottomMenu', 'search'],
  LMSVideoActivityLayout: ['video', 'LMS', 'keepBottomMenu', 'search'],
  LMSAudioActivityLayout: ['audio', 'LMS', 'keepBottomMenu', 'search'],
  LMSUrlActivityLayout: ['urls', 'LMS', 'keepBottomMenu', 'search'],
  LMSSurveyActivityLayout: ['survey', 'LMS', 'keepBottomMenu', 'search'],
  LMSScormActivityLayout: ['scorm', 'LMS', 'keepBottomMenu', 'search'],
  LMSHvpLayout: ['hvp', 'HVP', 'keepBottomMenu', 'search'],
  LMSQuizActivityLayout: ['quiz', 'LMS', 'keepBottomMenu', 'search'],
  LMSFeedbackActivityLayout: ['feedback', 'LMS', 'keepBottomMenu', 'search'],
  f2fSessionLayout: ['sessions', 'LMS', 'search'],
  LMSScormPlayerLayout: ['scormPlayer', 'LMS', 'search'],
  LMSIltFeedSessions: ['iltSessions', 'LMS', 'keepBottomMenu', 'search'],
  lmsAssignmentList: ['assignmentList', 'Assignment', 'keepBottomMenu', 'search'],
  lmsAssignment: ['assignmrntLogs', 'Assignment', 'keepBottomMenu', 'search'],
  lmsAddEditAssignment: ['addEditAssignment', 'Assignment', 'keepBottomMenu', 'search'],
  LMSTakePhotographs: ['photos', 'LMS'],
  LMSTrophiesLayout: ['trophies', 'LMS', 'keepBottomMenu', 'search'],
  LMSLeaderboardLayout: ['leaderboard', 'LMS', 'keepBottomMenu', 'search'],
  lmsNotificationLayout: ['notifications', 'Notifications', 'keepBottomMenu', 'search'],
  LMSMyTeam: ['myTeam', 'My Team', 'search'],

  // Learning: trainers and observation checklists
  LMSTrainerDashboardLayout: ['trainerDashboard', 'LMS', 'search'],
  LMSTrainersMenu: ['trainerMenu', 'LMS', 'keepBottomMenu', 'search'],
  LMSTrainingCalendarLayout: ['trainingCalendar', 'LMS', 'search'],
  LMSMarkAttendence: ['markAttendance', 'LMS', 'search'],
  LMSJournal: ['generateJournal', 'LMS', 'keepBottomMenu', 'search'],
  lmsGalleryLayout: ['photos', 'Photos', 'keepBottomMenu', 'search'],
  LMSHistoricalDataLayout: ['historicalData', 'LMS', 'keepBottomMenu', 'search'],
  SOCEvaluationLayout: ['traineeSOCList', 'SOC', 'search'],
  SOCCheckListLayout: ['socCheckList', 'SOC', 'search'],

  // Rewards: badges, live feed and leader board
  rnrV2Dashboard: ['rnrDashboardNew', '', 'histHidden'],
  rnrDashboardLayout: ['rewards'],
  rnrLiveFeed: ['liveFeed'],
  allocateMedal: ['giveBadge'],
  allocatedBadgeDetailLayout: ['rnrBadgeDetails', '', 'histHidden'],
  rnrLeaderBoard: ['leaderboard'],
  rnrLeaderBoardProfile: ['rnrDetails'],
  rnrEoMLayout: ['starOftheBranch'],
  rnrNominateEoM: ['nomination'],
  medallion: ['medallion', '', 'keepToggle'],

  // Rewards: awards and nominations
  rnrAwardDashboard: ['awardDashboard', '', 'histHidden'],
  rnrAllAward: ['allAwards', '', 'histHidden'],
  rnrAwardWinners: ['wallOfFame', '', 'histHidden'],
  rnrAwardDetails: ['awardDetials', '', 'histHidden'],
  rnrAwarNominees: ['awardNominees', '', 'histHidden'],
  rnrAwardNominationForm: ['addNominees'],
  rnrCreateTeamLayout: ['createTeam'],
  rnrNomineeDetailsLayout: ['Nominee details'],
  rnrAwardApproval: ['Approval'],
  rnrAwardHistoryLayout: ['Award history'],
  rnrTeamDetailsLayout: ['teamDetails'],
  rnrJuryMemberLayout: ['juryMembers', '', 'histHidden'],
  rnrFinalizeNomination: ['finalize', '', 'histHidden'],

  // Separation
  eSeparationDashboard: ['eSepHeaderText1', '', 'titleMenu'],
  eResignationFormLayout: ['eResignMenuIcon', '', 'titleMenu'],
  eResignationChecklistLayout: ['eResignCheckList', '', 'titleMenu'],
  eSeparationLeaveDetails: ['eResignLeave', '', 'titleMenu'],
  eSeparationLoanDetails: ['', '', 'keepTitle'],
  eSeparationAttendanceView: ['', '', 'keepTitle'],
  eSeparationTransactionDetails: ['eResignTransaction', '', 'titleMenu'],
  eSeparationSelfRevoke: ['eResignSelfRevoke', '', 'titleMenu'],
  eSeparationHrRevoke: ['eResignHrRevoke', '', 'titleMenu'],
  eSeparationHrRevokeForm: ['eResignHrRevoke', '', 'titleMenu'],
  eSepApprovalRevokeForm: ['eSepRevokeApproval', '', 'noMenuButton', 'titleMenu'],
  eSepManagerInitiate: ['Manager Initiation', '', 'untranslated', 'titleMenu'],
  eSepMenuInitiate: ['eInitiateMenuIcon', '', 'titleMenu'],

  // Positions and transfers
  pmDashboardLayout: ['Norbex', '', 'footerHidden', 'titleMenu'],
  showReporteesLayout: ['transfer'],
  showAttributesLayout: ['initateTransfer'],
  pmLifeCycleDashboardLayout: ['Employee Life Cycle', '', 'footerHidden', 'titleMenu'],
  intraOrgTransferDashboardLayout: ['Intra Org Transfer Dashboard', '', 'footerHidden', 'titleMenu'],
  transferOrderInitiationLayout: ['Transfer Order Initiation', '', 'footerHidden', 'titleMenu'],
  myTransferOrderLayout: ['My Transfer Order', '', 'footerHidden', 'titleMenu'],

  // Pensioners, life certificate and organ donation
  pensionerDashboardLayout: ['pensionerDashboard', '', 'footerHidden', 'titleMenu'],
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
  cdsDashboard: ['cdsDashboardTitle'],
  cdsCommonLayout: ['cdsCommonHeaderTitle'],
  cdsAssignGoalsLayout: ['pmsV4AssignGoalTitle'],
  cdsCIFTagLayout: ['cdsCifTagging'],
  cdsRevaRolesLayout: ['Close Role'],
  sundriesDashboard: ['sundriesDashboardTitle'],
  sundriesCommonLayout: ['sundriesCommonHeaderTitle', '', 'noBell'],
}
