/*
 * Builds the one table that says which page each address of the app shows. A page has a row with
 * its main address, title, menu entry and header codes; a second list gives further addresses for
 * pages that already have a row. Both are turned into pairs of address and page, made into an
 * object and merged with `openRoutes`, which is spread last and so wins where an address occurs
 * twice. The result holds just the page's name for the addresses listed here, so titles and header
 * codes have to be looked up in `pages` by that name. The types are derived from the same lists,
 * so a page without a row or an alias to an unknown page does not compile.
 */
import { textMessages } from '#base/texts'
import { openRoutes, type Route } from './openRoutes'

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

/** Where a page is, and what its header shows. The page's own `headerTitle` goes before the title. */
export type PageRow = readonly [address: string, title: string, menu?: MenuKey | '', ...codes: HeaderCode[]]

/**
 * The names of the pages that `openRoutes` shows. The `satisfies` clause below `pages` takes them
 * out of the names that must have a row and allows them one all the same, so moving a page into
 * `openRoutes` makes its row optional, and moving it out makes the row a duty again. This works
 * only while `openRoutes` keeps its page names as literal types: were they widened to `string`,
 * `Exclude` would leave no name over, and a forgotten row would no longer be reported.
 */
type OpenPage = (typeof openRoutes)[keyof typeof openRoutes]['page']

/**
 * Taken while the module loads, and each `messages` entry in a row is read then, too: a row keeps
 * the text it got, also where it is built into a code, as in the `placeholder:` of
 * `deviceDetailsModule`. The texts must therefore be ready before this module runs, and an import
 * cycle between the two could fail here. In the rows below, position decides the meaning: `''`
 * holds the menu's place when codes follow without a menu entry. Without it, the `footerHidden` of
 * `hrHandbook` would stand where a `MenuKey` belongs, and the compiler would refuse the row.
 */
const { messages } = textMessages

/** The compiler asks for a row for every page behind the login. */
export const pages = {
  // Logging in and account security
  forgotPassword: ['forgot_password', '', '', 'noHeader', 'noBottomMenu', 'keepTitle'],
  changePassword: ['changePassword', 'Change password'],

  // Home, notifications and company information
  home: ['home', 'KelvoHR', 'home', 'histBySelvane', 'tripStart', 'footerHidden', 'untranslated'],
  landingPage: ['landingPage', '', '', 'keepTitle'],
  notifications: [
    'notifications',
    messages.pendingActions,
    'notification',
    'noBell',
    'search',
    'histBySelvane',
  ],
  notificationsHistoryList: ['notificationsHistoryList', messages.notifications, '', 'titleMenu'],
  twitterNotifications: [
    'twitterNotifications',
    messages.tweets,
    'tweets',
    'keepBottomMenu',
    'histBySelvane',
  ],
  coc: ['codeOfConduct', '', '', 'noHeader', 'noBottomMenu', 'keepTitle'],
  hrHandbook: ['hrHandbook', 'Publication', '', 'footerHidden', 'untranslated', 'titleMenu'],

  // Settings, devices and feedback
  settings: ['settings', messages.settings],
  changeTheme: ['changeTheme', 'Theme'],
  configuration: ['configuration', messages.appConfiguration, '', 'titleMenu'],
  notificationSettings: ['notificationSettings', messages.notificationSetting, '', 'titleMenu'],
  setupModule: ['setupModule', messages.moduleConfig, '', 'titleMenu'],
  deviceBindMPinModule: ['deviceBindMPinModule', 'Devices with M-PIN'],
  deviceDetailsModule: [
    'deviceDetailsModule',
    messages.deviceDetails,
    '',
    'search',
    `placeholder:${messages.searchNameCodeId}`,
    'titleMenu',
  ],
  deviceMapping: ['deviceMapping', 'Device Mapping', '', 'footerHidden', 'titleMenu'],
  AppFeedbackLayout: ['appFeedback', messages.appFeedback, '', 'search'],

  // Reports, chat bot and assets
  powerBiReports: ['powerBiReports', 'Reports', '', 'noBottomMenu', 'footerHidden', 'titleMenu'],
  Bot: ['Bot', messages.chatBots, '', 'keepToggle'],
  assetsDashboard: ['assetsDashboard', messages.assetDashboard, '', 'titleMenu'],

  // Attendance and leave
  mySwipes: ['my_swipes', messages.attendance, 'attendance', 'histBySelvane'],
  applyLeave: ['leaveNavigation', 'Apply Leaves', '', 'titleMenu'],
  regularizeLayout: ['reguralizationNav', 'Regularize'],
  holidayList: ['holiday_list', messages.holidayList, 'holiday', 'keepSearchText', 'histBySelvane'],
  leaveEncashment: ['leaveEncashment', messages.leaveEncashmentTitle, '', 'footerHidden', 'titleMenu'],
  dutyResumptionLayout: ['dutyResumption', 'Duty Resumption', '', 'untranslated'],

  // Marking attendance: work locations, attendance sheet and kiosks
  changeLocation: ['changeLocation', messages.locationRequest, '', 'noBottomMenu'],
  oas: ['oas', messages.rezov, '', 'footerHidden'],
  QRCodeAttendanceList: [
    'QRCodeBaseAttendance',
    messages.qrEmployeeList,
    '',
    'noBottomMenu',
    'search',
    'titleMenu',
  ],
  QREmployeeDetails: ['QREmployeeDetails', messages.employeeDetails, '', 'noMenuButton', 'titleMenu'],
  biometricDashboard: ['biometricDashboard', messages.biometricAttendance],
  faRegistrationListLayout: ['faceRegistration', 'Face Attendance', '', 'footerHidden', 'titleMenu'],
  faImagesDetailsLayout: ['faImagesDetailsLayout', 'Image Details', '', 'footerHidden', 'titleMenu'],

  // Time card, team attendance and roster
  timecardLayout: ['timecard', messages.timeCard, '', 'titleMenu'],
  teamAttendance: ['team_attendance', messages.teamAttendance, 'teamAttendance', 'histBySelvane'],
  elcOAS: ['mark_attendance', messages.roster],
  rosterEmployeeDetails: [
    'employeeRosterDetails',
    'Employee Roster',
    '',
    'noBottomMenu',
    'footerHidden',
    'titleMenu',
  ],
  rosterTeamDetails: ['rosterTeamDetails', 'Team Roster'],
  elcOASAttendanceDetails: ['elcOASAttendanceDetails', 'Attendance details'],

  // Approvals and own requests
  approvals: [
    'approvals',
    messages.pendingActions,
    'approvals',
    'noBottomMenu',
    'noBell',
    'search',
    'histBySelvane',
  ],
  transaction: ['transaction', messages.transactionHistory, '', 'search'],

  // Expense claims; `options` is the chosen claim as JSON
  claims: ['claims', messages.claims, 'claims', 'tripStart'],
  claimsList: ['newClaims', messages.claims, 'claims_new', 'tripStart'],
  claimForm: ['claimForm/:claimType', messages.claims, 'claims_new'],
  claimVouchers: ['applyClaimScreen', messages.claims, 'claims_new'],
  applyClaims: ['applyClaims/:options', 'Apply Expense', 'claims', 'untranslated'],
  medicalClaim: ['medicalClaim/:options', 'Apply Expense', 'claims', 'untranslated'],
  ltaClaim: ['ltaClaims/:options', messages.lta],
  entertainmentClaim: ['entertainmentClaim/:options', 'Apply Expense', 'claims', 'untranslated'],
  threeInOneClaim: ['threeInOneClaim/:options', 'Apply Expense', 'claims', 'untranslated'],
  fiveInOneClaim: ['fiveInOneClaim/:options', 'Apply Expense', 'claims', 'untranslated'],
  furnitureClaimLayout: ['furnitureClaimLayout/:options', 'Apply Expense', 'claims', 'untranslated'],
  honorariumRequestClaim: ['honorariumRequestClaim/:options', 'Apply Expense', 'claims', 'untranslated'],
  honorariumClaim: ['honorariumClaim/:options', 'Apply Expense', 'claims', 'untranslated'],
  outOfPocketClaim: ['outOfPocketClaim/:options', 'Apply Expense', 'claims', 'untranslated'],
  travelClaim: ['travelClaim', messages.travelClaim, '', 'noBottomMenu'],
  travel_voucher: ['travel_voucher', messages.travelClaims],
  travel_claims: [
    'travel_claims',
    messages.travelClaims,
    '',
    'keepBell',
    'keepSearchButton',
    'keepAddButton',
    'keepSearchText',
    'keepToggle',
  ],

  // Travel requests
  travel: ['travel', messages.travel, 'travel', 'search', 'tripStart'],
  createTravelRequest: ['createTravelRequest', messages.travelRequest, 'travel'],
  travelHistory: ['travelHistory', messages.travelHistory, '', 'tripStart'],
  travelHistoryLayout: ['travelHistoryLayout', messages.travelHistory, 'travel', 'search', 'tripStart'],

  // Pay, tax and investments
  paySlips: ['pay_slips', messages.payslips, 'pay_slips', 'histBySelvane'],
  vpf: ['vpf', messages.vpf],
  taxComputation: ['tax', messages.tax, 'tax', 'histBySelvane'],
  taxRegime: ['taxSimulator', messages.taxSimulator, '', 'keepMenuButton', 'titleMenu'],
  taxSimulatorLayout: ['taxSimulatorLayout', messages.taxSimulator],
  calculateTax: ['openCalculateTaxPage', 'Tax calculation'],
  Form16: ['form16', messages.form16, '', 'keepMenuButton', 'keepSearchButton'],
  investmentDashboard: ['investmentDashboard', messages.investment, 'investmentDashboard'],
  investmentDetails: ['investmentDetails', messages.investmentDetails],
  addProof: ['addProof', messages.proofEntry],

  // Employee profile
  myprofile: ['myProfile', messages.myProfile],
  aboutMe: ['aboutMe', messages.aboutMe],
  co_ordinates: ['co_ordinates', messages.coordinates],
  family: ['family', messages.family],
  id_proofs: ['id_proofs', messages.idProofs],
  skillsAndQualifications: ['skills_qua', messages.skillQualification],
  employmentHistory: ['employmentHistory', 'Employment history'],
  documents: ['documents', 'Documents'],
  residential: ['residential', messages.residential],
  furniture: ['furniture', messages.furniture],
  undertaking: ['undertaking', messages.undertaking],
  puSetting: ['privacy_setting', 'Privacy settings'],
  ePms: ['ePms', 'Performance'],

  // Directory, referrals and interviews
  employeeSearch: ['employee_search', messages.employeeSearch, 'employee_search', 'search', 'histBySelvane'],
  customEmployeeSearch: ['custom_employee_search', 'Employee Search'],
  referalList: ['referralEmployees', messages.refferedEmployees, '', 'toggleShown', 'listIcon', 'titleMenu'],
  referCandidate: ['referCandidate', messages.refferCandidate, '', 'titleMenu'],
  interviewModule: ['interviewModule', messages.interview, '', 'keepBottomMenu', 'search'],
  interviewPanel: ['interviewPanel', 'Interview Panel', '', 'footerHidden', 'titleMenu'],
  empCreation: ['employeeCreation', 'Employee Creation'],

  // Chat, social wall and greetings
  recentChats: ['recentChats', messages.chat, '', 'noBottomMenu', 'titleMenu'],
  chatContactList: ['chatContactList', messages.selectContact, '', 'titleMenu'],
  chatLayout: ['chat/:code/:name', messages.name, '', 'noBottomMenu', 'titleMenu'],
  socialWallLayout: ['socialWallLayout', 'Social wall', '', 'footerHidden', 'titleMenu'],
  socialWallApprovalLayout: ['socialWallApprovalLayout', 'Moderation', '', 'footerHidden'],
  socialModule: ['socialModule', messages.social],
  greetingsLayout: ['wishes', messages.greetings],

  // Help desk and tickets
  helpDesk: ['help_desk', messages.helpDesk, 'help_desk', 'search', 'addShown'],
  supportChat: ['supportChat/:ticketId', messages.helpDesk, 'help_desk', 'noBottomMenu'],
  elvora: ['elvora', 'Tickets', '', 'addShown', 'footerHidden', 'titleMenu'],

  // Performance: dashboards, goals and tasks
  newPMSDashboard: ['newPMSDashboard', messages.goals, 'pms'],
  pmsdashboard: ['pmsdashboard', messages.pms],
  pmsstardashboard: ['pmsstardashboard', 'Star dashboard'],
  myPMS: ['myPMS', 'My performance'],
  newGoalPanel: ['newGoalPanel', 'PMS Actions', '', 'titleMenu'],
  goalsList: ['newGoalList', messages.goalList, '', 'titleMenu'],
  createNewGoal: ['newPMSCreateGoal', messages.goals, '', 'titleMenu'],
  pmsGoalsMainList: ['pmsMainGoalsList', messages.pmsboard],
  pmsGoalsList: ['pmsGoalsList', messages.pmsGoals],
  pmsCompleteGoalsList: ['pmsCompleteGoalsList', 'Completed goals'],
  pmsGoalDetails: ['pmsGoalDetails', 'Goal details'],
  pmsAddEditGoalLayout: ['addEditGoals', messages.perspectives],
  saveGoals: ['saveGoals', messages.goals],
  pmsTaskList: ['pmsTaskList', messages.taskList, 'home', 'search', 'titleMenu'],
  pmsCreateTask: ['pmsCreateTask', messages.createTask, 'pms', 'noMenuButton', 'titleUnhooked'],

  // Performance: evaluation and feedback
  evaluateGoals: ['evaluateGoals', messages.evaluation, '', 'titleMenu'],
  evaluateGoalsDetails: ['evaluateGoalsDetails', 'Goals Evaluation'],
  pmsGoalEvaluationLayout: ['pmsGoalEvaluationLayout', messages.evaluation],
  goalEvalFeedback: ['goalEvalSaveFeedback', 'Goal evaluation'],
  competency: ['viewCompetency', messages.competencies],
  competencyEvaluation: ['pmsEvaluateCompetency', messages.competencies],
  othersFeedback: ['pmsOthersFeedback', messages.feedback, '', 'titleMenu'],
  pmsRequestFeedBack: ['pmsFeedbackRequest', 'Request feedback'],
  pmsAgile: ['myPMSAgile', messages.agile, '', 'titleMenu'],
  pmsBadges: ['pmsBadges', 'Badges'],

  // Performance, third and fourth generation
  pmsV3dashboard: ['pmsV3dashboard', messages.pms],
  pmsV3NewGoalPanel: ['pmsV3GoalList', messages.pmsV3board],
  pmsV3AddEditGoalLayout: [
    'pmsV3AddEditGoals/:apTemplateID/:frequncyCodeID/:employeeID/:goalContainerId/:respondentId/:levelId',
    'Goals',
  ],
  pmsV3SaveGoals: ['pmsV3SaveGoals', messages.goals],
  pmsV3AprRejGoalLayout: ['pmsV3AprRejGoalList', 'Goals approval', '', 'footerHidden', 'titleMenu'],
  pmsV3ManagerGoalsLayout: ['pmsV3ManagerGoalsRoute', messages.myManagerGoals],
  myTeamGoalsLayout: ['myTeamGoalsLayout', 'Team Goals', '', 'footerHidden', 'titleMenu'],
  pmsV3GoalsWithTaskLayout: ['pmsV3GoalsWithTaskLayout', 'Goal View', '', 'footerHidden', 'titleMenu'],
  pmsV3GoalEvaluationLayout: ['pmsV3GoalEvaluationLayout', 'Evaluation', '', 'footerHidden', 'titleMenu'],
  pmsV3GoalEvalFeedback: ['pmsV3GoalEvalFeedback', 'Goal evaluation'],
  pmsV3CompetencyEvaluation: ['pmsV3CompetencyEvaluation', messages.competencies],
  pmsV3DummyLayout: ['pmsV3DummyLayout', 'Evaluation'],
  pmsV4GoalEvaluationLayout: ['pmsV4GoalEvaluationLayout', 'Evaluation'],
  pmsV4MatrixSaveGoals: ['pmsV4MatrixSaveGoals', messages.goals],
  pmsV4MatrixGoalEvaluationLayout: ['pmsV4MatrixGoalEvaluationLayout', 'Evaluation'],
  pmsV4MatrixGoalListLayout: ['pmsV4MatrixGoalListLayout', 'Goal evaluation'],
  questionerLayout: ['questionerPMS', 'Questionnaire', '', 'footerHidden', 'titleMenu'],

  // Objectives and key results, talent card
  okrDashboard: ['okrDashboard', 'OKR Dashboard', '', 'footerShown', 'titleMenu'],
  okrCardLayout: ['okrCard', 'OKRs', '', 'footerHidden', 'titleMenu'],
  okrActivityLayout: ['okrActivities', 'Activities', '', 'footerHidden', 'titleMenu'],
  okrObjectiveDetails: ['okrObjectiveDetails', 'Objective Details', '', 'footerShown', 'titleMenu'],
  createKraLayout: ['createKraLayout', 'Create objective', '', 'footerHidden', 'titleMenu'],
  okrCheckInLayout: ['okrCheckInLayout', 'Check in', '', 'footerHidden', 'titleMenu'],
  okrCommentsLayout: [
    'okrCommentsLayout',
    'OKR comments',
    '',
    'noBottomMenu',
    'noMenuButton',
    'footerShown',
    'titleMenu',
  ],
  okrMyTeamsLayout: ['okrMyTeamsLayout', 'My Teams', '', 'footerShown', 'titleMenu'],
  okrTeamMembersLayout: ['okrTeamMembers', 'Members', '', 'footerShown', 'titleMenu'],
  addTeamLayout: ['addTeam', 'Add Team', '', 'footerHidden', 'titleMenu'],
  addTeamMemberLayout: ['addTeamMember', 'Add members', '', 'footerHidden', 'titleMenu'],
  talentProfile: ['talentProfile', 'My Growth', '', 'footerHidden', 'untranslated', 'titleMenu'],
  talentContactList: [
    'talentContactList',
    messages.employeeSearch,
    '',
    'search',
    'footerHidden',
    'placeholder:Name or code',
  ],

  // Learning: induction of new joiners
  LMSWelcomeLayout: ['lmsWelcomePage', messages.watchVideo, 'LMS', 'search'],
  LMSdocumentLayout: ['showDocument', messages.codeOfConduct, 'LMS', 'search'],
  LMSQuizLayout: ['lmsQuiz', messages.quiz, 'LMS', 'search'],
  LMSFeedbackLayout: ['lmsFeedback', messages.feedback, 'LMS', 'search'],

  // Learning: courses and their activities
  LMSDashBoard: ['LMSDashBoard', messages.dashboard, 'LMS', 'search'],
  LMSCourseCategories: ['LMSCategories', messages.categories, 'LMS', 'keepBottomMenu', 'search'],
  LMSCourseDetails: ['courseDetails', messages.courses, 'LMS', 'search'],
  LMSCourseActivitiesLayout: ['showLmsCourseActivities', messages.courseActivity, 'LMS', 'search'],
  LMSLearningPlanLayout: ['showLmsLearningPlan', messages.myLearningPlan, 'LMS', 'search'],
  LMSPresentationActivityLayout: [
    'LMSPresentationActivityLayout',
    messages.docs,
    'LMS',
    'keepBottomMenu',
    'search',
  ],
  LMSVideoActivityLayout: ['LMSVideoActivityLayout', messages.video, 'LMS', 'keepBottomMenu', 'search'],
  LMSScormActivityLayout: ['LMSScormActivityLayout', messages.scorm, 'LMS', 'keepBottomMenu', 'search'],
  LMSHvpLayout: ['LMSHvpLayout', messages.hvp, 'LMS', 'keepBottomMenu', 'search'],
  LMSQuizActivityLayout: ['LMSQuizActivityLayout', messages.quiz, 'LMS', 'keepBottomMenu', 'search'],
  LMSFeedbackActivityLayout: ['LMSFeedback', messages.feedback, 'LMS', 'keepBottomMenu', 'search'],
  f2fSessionLayout: ['f2fSessionLayout', messages.sessions, 'LMS', 'search'],
  LMSIltFeedSessions: ['LMSIltCoursesFeedback', messages.iltSessions, 'LMS', 'keepBottomMenu', 'search'],
  lmsAssignmentList: ['assignmentList', messages.assignmentList, 'LMS', 'keepBottomMenu', 'search'],
  lmsAssignment: ['LMSUserAssignment', messages.assignmrntLogs, 'LMS', 'keepBottomMenu', 'search'],
  lmsAddEditAssignment: [
    'LMSUserAddEditAssignment',
    messages.addEditAssignment,
    'LMS',
    'keepBottomMenu',
    'search',
  ],
  LMSEmptyLayout: ['LMSAudioActivityLayout', '', 'LMS', 'keepBottomMenu'],
  lmsNotificationLayout: ['lmsNotificationLayout', messages.notifications, 'LMS', 'keepBottomMenu', 'search'],
  LMSMyTeam: ['LMSMyTeam', messages.myTeam, 'LMS', 'search'],

  // Learning: trainers and observation checklists
  LMSTrainerDashboardLayout: ['LMSTrainerDashboardLayout', messages.trainerDashboard, 'LMS', 'search'],
  LMSTrainersMenu: ['LMSTrainersMenu', messages.trainerMenu, 'LMS', 'keepBottomMenu', 'search'],
  LMSTrainingCalendarLayout: ['LMSTrainingCalendarLayout', messages.trainingCalendar, 'LMS', 'search'],
  LMSMarkAttendence: ['LMSMarkAttendence', messages.markAttendance, 'LMS', 'search'],
  LMSJournal: ['LMSGenerateJournal', messages.generateJournal, 'LMS', 'keepBottomMenu', 'search'],
  lmsGalleryLayout: ['lmsGalleryLayout', messages.photos, 'LMS', 'keepBottomMenu', 'search'],
  LMSHistoricalDataLayout: [
    'LMSHistoricalDataLayout',
    messages.historicalData,
    'LMS',
    'keepBottomMenu',
    'search',
  ],
  SOCEvaluationLayout: ['socEval', messages.traineeSOCList, 'LMS', 'search'],
  SOCCheckListLayout: ['socChklst', messages.socCheckList, 'LMS', 'search'],

  // Rewards: badges, live feed and leader board
  rnrV2Dashboard: ['rnrV2Dashboard', messages.rnrDashboardNew, '', 'histHidden'],
  rnrDashboardLayout: ['rnrDashboard', messages.rewards],
  rnrLiveFeed: ['rnrLiveFeed', messages.liveFeed],
  allocateMedal: ['allocateMedal', messages.giveBadge],
  allocatedBadgeDetailLayout: ['allocatedBadgeDetailsRoute', messages.rnrBadgeDetails, '', 'histHidden'],
  rnrLeaderBoard: ['rnrLeaderBoard', messages.leaderboard],
  rnrLeaderBoardProfile: ['lbProfilePage', messages.rnrDetails],
  rnrEoMLayout: ['rnrEomList', messages.starOftheBranch],
  rnrNominateEoM: ['rnrNominateEoM', messages.nomination],
  medallion: ['medallion', messages.medallion, '', 'keepToggle'],

  // Rewards: awards and nominations
  rnrAwardDashboard: ['rnrAwardDashboard', messages.awardDashboard, '', 'histHidden'],
  rnrAllAward: ['rnrAllAward', messages.allAwards, '', 'histHidden'],
  rnrAwardWinners: ['rnrAwardWinners', messages.wallOfFame, '', 'histHidden'],
  rnrAwardDetails: ['rnrAwardDetails', messages.awardDetials, '', 'histHidden'],
  rnrAwarNominees: ['rnrAwardNominees', messages.awardNominees, '', 'histHidden'],
  rnrNomineeDetailsLayout: ['rnrNomineeDetailsLayout', 'Nominee details'],
  rnrAwardNominationForm: ['rnrAwardNominationForm', messages.addNominees],
  rnrCreateTeamLayout: ['rnrCreateTeamLayout', messages.createTeam],
  rnrTeamDetailsLayout: ['rnrTeamDetailsLayout', messages.teamDetails],
  rnrAwardApproval: ['rnrAwardApproval', 'Approval'],
  rnrAwardHistoryLayout: ['rnrAwardHistoryRoute', 'Award history'],
  rnrJuryMemberLayout: ['rnrJuryMemberLayout', messages.juryMembers, '', 'histHidden'],
  rnrFinalizeNomination: ['rnrFinalizeNomination', messages.finalize, '', 'histHidden'],

  // Separation
  eSeparationDashboard: ['eResignDashboard', messages.eSepHeaderText1, '', 'titleMenu'],
  eResignationFormLayout: ['eResignationForm', messages.eResignMenuIcon, '', 'titleMenu'],
  eResignationChecklistLayout: ['eResignationChecklist', messages.eResignCheckList, '', 'titleMenu'],
  eSeparationLoanDetails: ['eResignLoanDetails', 'Loan details'],
  eSeparationLeaveDetails: ['eResignLeaveDetails', messages.eResignLeave, '', 'titleMenu'],
  eSeparationAttendanceView: ['eSeparationAttendanceView', messages.attendance],
  eSeparationTransactionDetails: ['eResignTransactionDetails', messages.eResignTransaction, '', 'titleMenu'],
  eSeparationSelfRevoke: ['eResignSelfRevoke', messages.eResignSelfRevoke, '', 'titleMenu'],
  eSeparationHrRevoke: ['eResignHrRevoke', messages.eResignHrRevoke, '', 'titleMenu'],
  eSeparationHrRevokeForm: ['eSeparationHrRevokeForm', messages.eResignHrRevoke, '', 'titleMenu'],
  eSepApprovalRevokeForm: [
    'eSepRevokeApproval',
    messages.eSepRevokeApproval,
    '',
    'noMenuButton',
    'titleMenu',
  ],
  eSepManagerInitiate: ['eResignManagerInitiate', 'Manager Initiation', '', 'untranslated', 'titleMenu'],
  eSepMenuInitiate: ['eResignELCInitiate', messages.eInitiateMenuIcon, '', 'titleMenu'],

  // Positions and transfers
  pmDashboardLayout: ['transfer', messages.transfer, '', 'footerHidden', 'titleMenu'],
  showReporteesLayout: ['showReporteesLayout', messages.transfer],
  showAttributesLayout: ['showAttributesLayout', messages.initateTransfer],
  pmLifeCycleDashboardLayout: ['pmLifeCycle', messages.lifeCycleDashboard, '', 'footerHidden', 'titleMenu'],
  intraOrgTransferDashboardLayout: [
    'intraOrgDashboard',
    messages.intrOrgDashboard,
    '',
    'footerHidden',
    'titleMenu',
  ],
  transferOrderInitiationLayout: [
    'transferOrderInitiationLayout',
    'Transfer Order Initiation',
    '',
    'footerHidden',
    'titleMenu',
  ],
  myTransferOrderLayout: ['myTransferOrderLayout', 'My Transfer Order', '', 'footerHidden', 'titleMenu'],

  // Pensioners, life certificate and organ donation
  pensionerDashboardLayout: [
    'pensionerDashboard',
    messages.pensionerDashboard,
    '',
    'footerHidden',
    'titleMenu',
  ],
  lifeCertificateLayout: ['lifeCertificateDashboard', 'Life certificate', '', 'footerHidden', 'titleMenu'],
  pensionerOrganDashboardLayout: [
    'pensionerOrganDashboardLayout',
    'Organ Donation',
    '',
    'footerHidden',
    'titleMenu',
  ],
  pensionerOrganDonationLayout: [
    'pensionerOrganDonationLayout',
    'Organ Donation Pledge',
    '',
    'footerHidden',
    'titleMenu',
  ],

  // Health-care policies
  ambraCareLayout: ['ambraCareLayout', 'Health Care Services', '', 'footerHidden', 'titleMenu'],
  healthCareServicesLayout: [
    'healthCareServicesLayout',
    'Health Care Services',
    '',
    'footerHidden',
    'titleMenu',
  ],
  assistPolicyLayout: ['assistPolicyLayout', 'Health Care Services', '', 'footerHidden', 'titleMenu'],
  carePolicyLayout: ['carePolicyLayout', 'Health Care Services', '', 'footerHidden', 'titleMenu'],
  elitePolicyLayout: ['elitePolicyLayout', 'Health Care Services', '', 'footerHidden', 'titleMenu'],
  transactionsListLayout: [
    'transactionsListLayout',
    'View All Transactions',
    '',
    'footerHidden',
    'titleMenu',
  ],

  // Welfare, holiday homes and scholarships
  welfareDashboardLayout: ['welfareDashboardLayout', 'Welfare Dashboard', '', 'footerHidden', 'titleMenu'],
  stayListLayout: ['stayListLayout', 'Stay Booking List', '', 'footerHidden', 'titleMenu'],
  scholarshipLayout: ['scholarshipLayout', 'Scholarship', '', 'footerHidden', 'titleMenu'],
  approveRejectReqLayout: ['approveRejectReq', 'Approve/Reject Requests', '', 'footerHidden', 'titleMenu'],

  // Role appraisal and staff relations
  cdsDashboard: ['cdsDashboardRoute', messages.cdsDashboardTitle],
  cdsCommonLayout: ['cdsCommonLayout/:tabCode', messages.cdsCommonHeaderTitle],
  cdsAssignGoalsLayout: ['cdsAssignGoalsLayout', messages.pmsV4AssignGoalTitle],
  cdsCIFTagLayout: ['cdsCIFTagLayout', messages.cdsCifTagging],
  cdsRevaRolesLayout: ['cdsRevaRolesLayout', 'Close Role'],
  sundriesDashboard: ['sundriesDashboardRoute', messages.sundriesDashboardTitle],
  sundriesCommonLayout: [
    'sundriesCommonPageRoute/:tabCode',
    messages.sundriesCommonHeaderTitle,
    '',
    'noBell',
  ],
} as const satisfies Record<Exclude<keyof Pages, OpenPage>, PageRow> & Partial<Record<OpenPage, PageRow>>

/** Further addresses of the same pages. */
const otherAddresses = {
  'leaveEncashment/:action': 'leaveEncashment',
  'leaveEncashment/:action/:request': 'leaveEncashment',
  'dutyResumption/:requestId': 'dutyResumptionLayout',
  'timecard/:code': 'timecardLayout',
  'timecard/:code/:day': 'timecardLayout',
  'oas/:code/:day': 'oas',
  'employeeRosterDetails/:code': 'rosterEmployeeDetails',
  'pmsCreateTask/:subject': 'pmsCreateTask',
  'pmsFeedbackRequest/:question': 'pmsRequestFeedBack',
  'approvals/:request': 'approvals',
  'claims/:claim': 'claims',
  'socialWallLayout/:groupID': 'socialWallLayout',
  allGoals: 'pmsGoalsMainList',
  pmsEvalCompViewmode: 'competencyEvaluation',
  pmsV3CompEvalViewMode: 'pmsV3CompetencyEvaluation',
  'pmsV4MatrixAddEditGoals/:apTemplateID/:frequncyCodeID/:employeeID/:goalContainerId/:respondentId/:levelId':
    'pmsV3AddEditGoalLayout',
  pmsV4MatrixAprRejGoalLayout: 'pmsV3AprRejGoalLayout',
  LMSLessonActivityLayout: 'LMSEmptyLayout',
  LMSSurveyActivityLayout: 'LMSEmptyLayout',
  LMSUrlActivityLayout: 'LMSEmptyLayout',
  LMSScormPlayerLayout: 'LMSEmptyLayout',
  LMSTakePhotographs: 'LMSEmptyLayout',
  LMSTrophies: 'LMSEmptyLayout',
  LMSLeaderboard: 'LMSEmptyLayout',
  rnrDashboardView: 'rnrDashboardLayout',
  eSepMenuInitiate: 'eSepMenuInitiate',
  // Another person's.
  'eResignDashboard/:kind/:id': 'eSeparationDashboard',
  'eResignationForm/:kind/:id': 'eResignationFormLayout',
  'eResignationChecklist/:kind/:id': 'eResignationChecklistLayout',
  'eResignLoanDetails/:kind/:id': 'eSeparationLoanDetails',
  'eResignLeaveDetails/:kind/:id': 'eSeparationLeaveDetails',
  'eSeparationAttendanceView/:kind/:id': 'eSeparationAttendanceView',
  'eResignTransactionDetails/:kind/:id': 'eSeparationTransactionDetails',
  'eSeparationHrRevokeForm/:kind/:id': 'eSeparationHrRevokeForm',
  'eSepRevokeApproval/:kind/:id': 'eSepApprovalRevokeForm',
  // As stored shortcuts spell it.
  tranfer: 'pmDashboardLayout',
  pmDashboardLayout: 'pmDashboardLayout',
  lifeCertificate: 'lifeCertificateLayout',
  'cdsCommonLayout/:tabCode/:subTab': 'cdsCommonLayout',
  'cdsRevaRolesLayout/:repaCode': 'cdsRevaRolesLayout',
} as const satisfies Record<string, keyof typeof pages>

/**
 * Every address as a literal type: the keys of `openRoutes` and of `otherAddresses`, and the first
 * item of each row in `pages`. So `claims` comes from its row and `claims/:claim` from the further
 * addresses, while a misspelt `claims/:clam` is no key of `routes`. That rests on `as const
 * satisfies`: it checks the two lists and still keeps their exact strings, whereas a plain
 * annotation such as `Record<string, PageRow>` would turn each address into `string`.
 * `Object.fromEntries` loses these keys, which is why `routes` is cast back to them; the cast
 * holds because both are drawn from the same lists.
 */
type Pattern = keyof typeof openRoutes | keyof typeof otherAddresses | (typeof pages)[keyof typeof pages][0]

/**
 * Pairs of address and page, in this order. `pages` is keyed by page, so its entries are turned
 * round: `applyLeave` with the address `leaveNavigation` gives `['leaveNavigation',
 * 'applyLeave']`, and the rest of the row is left out. `otherAddresses` is keyed by address
 * already and goes in as it is. A page may occur many times, as `timecardLayout` does for
 * `timecard`, `timecard/:code` and `timecard/:code/:day`, but an address can lead to one page
 * only: `Object.fromEntries` keeps the last pair of a repeated address, so a further address would
 * silently replace a page's main one.
 */
const pageOf = [
  ...Object.entries<PageRow>(pages).map(([page, [address]]) => [address, page]),
  ...Object.entries(otherAddresses),
]

/** What each address shows. */
export const routes = {
  ...Object.fromEntries(pageOf.map(([address, page]) => [address, { page }])),
  ...openRoutes,
} as Record<Pattern, Route>
