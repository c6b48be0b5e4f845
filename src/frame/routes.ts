/** What each address shows. `open` pages need no login. */
export const routes = {
  // Logging in and account security
  user_login: { page: 'userLogin', open: true },
  forgot_password: { page: 'forgotPassword', open: true },
  unlockUser: { page: 'unlockUser', open: true },
  setQuickPin: { page: 'setQuickPin', open: true },
  scanDigitalID: { page: 'scanDigitalID', open: true },
  changePassword: { page: 'changePassword' },

  // Home, notifications and company information
  home: { page: 'home' },
  landingPage: { page: 'landingPage' },
  notifications: { page: 'notifications' },
  notificationsHistoryList: { page: 'notificationsHistoryList' },
  twitterNotifications: { page: 'twitterNotifications' },
  codeOfConduct: { page: 'coc' },
  hrHandbook: { page: 'hrHandbook' },

  // Settings, devices and feedback
  settings: { page: 'settings' },
  changeTheme: { page: 'changeTheme' },
  configuration: { page: 'configuration' },
  notificationSettings: { page: 'notificationSettings' },
  setupModule: { page: 'setupModule' },
  deviceBindMPinModule: { page: 'deviceBindMPinModule' },
  deviceDetailsModule: { page: 'deviceDetailsModule' },
  deviceMapping: { page: 'deviceMapping' },
  appFeedback: { page: 'AppFeedbackLayout' },

  // Reports, chat bot and assets
  powerBiReports: { page: 'powerBiReports' },
  Bot: { page: 'Bot' },
  assetsDashboard: { page: 'assetsDashboard' },

  // Attendance and leave
  my_swipes: { page: 'mySwipes' },
  leaveNavigation: { page: 'applyLeave' },
  reguralizationNav: { page: 'regularizeLayout' },
  holiday_list: { page: 'holidayList' },
  leaveEncashment: { page: 'leaveEncashment' },
  'leaveEncashment/:action': { page: 'leaveEncashment' },
  dutyResumption: { page: 'dutyResumptionLayout' },
  'dutyResumption/:requestId': { page: 'dutyResumptionLayout' },

  // Marking attendance: work locations, attendance sheet and kiosks
  changeLocation: { page: 'changeLocation' },
  oas: { page: 'oas' },
  QRCodeBaseAttendance: { page: 'QRCodeAttendanceList' },
  QREmployeeDetails: { page: 'QREmployeeDetails' },
  biometricDashboard: { page: 'biometricDashboard' },
  faceAttendanceScanning: { page: 'faceAttendanceScanning', open: true },
  faceRegistration: { page: 'faRegistrationListLayout' },
  faImagesDetailsLayout: { page: 'faImagesDetailsLayout' },

  // Time card, team attendance and roster
  timecard: { page: 'timecardLayout' },
  team_attendance: { page: 'teamAttendance' },
  mark_attendance: { page: 'elcOAS' },
  employeeRosterDetails: { page: 'rosterEmployeeDetails' },
  rosterTeamDetails: { page: 'rosterTeamDetails' },
  elcOASAttendanceDetails: { page: 'elcOASAttendanceDetails' },

  // Approvals and own requests
  approvals: { page: 'approvals' },
  transaction: { page: 'transaction' },

  // Expense claims; `options` is the chosen claim as JSON
  claims: { page: 'claims' },
  newClaims: { page: 'claimsList' },
  'claimForm/:claimType': { page: 'claimForm' },
  applyClaimScreen: { page: 'claimVouchers' },
  'applyClaims/:options': { page: 'applyClaims' },
  'medicalClaim/:options': { page: 'medicalClaim' },
  'ltaClaims/:options': { page: 'ltaClaim' },
  'entertainmentClaim/:options': { page: 'entertainmentClaim' },
  'threeInOneClaim/:options': { page: 'threeInOneClaim' },
  'fiveInOneClaim/:options': { page: 'fiveInOneClaim' },
  'furnitureClaimLayout/:options': { page: 'furnitureClaimLayout' },
  'honorariumRequestClaim/:options': { page: 'honorariumRequestClaim' },
  'honorariumClaim/:options': { page: 'honorariumClaim' },
  'outOfPocketClaim/:options': { page: 'outOfPocketClaim' },
  travelClaim: { page: 'travelClaim' },
  travel_voucher: { page: 'travel_voucher' },
  travel_claims: { page: 'travel_claims' },

  // Travel requests
  travel: { page: 'travel' },
  createTravelRequest: { page: 'createTravelRequest' },
  travelHistory: { page: 'travelHistory' },
  travelHistoryLayout: { page: 'travelHistoryLayout' },

  // Pay, tax and investments
  pay_slips: { page: 'paySlips' },
  vpf: { page: 'vpf' },
  tax: { page: 'taxComputation' },
  taxSimulator: { page: 'taxRegime' },
  taxSimulatorLayout: { page: 'taxSimulatorLayout' },
  openCalculateTaxPage: { page: 'calculateTax' },
  form16: { page: 'Form16' },
  investmentDashboard: { page: 'investmentDashboard' },
  investmentDetails: { page: 'investmentDetails' },
  addProof: { page: 'addProof' },

  // Employee profile
  myProfile: { page: 'myprofile' },
  aboutMe: { page: 'aboutMe' },
  co_ordinates: { page: 'co_ordinates' },
  family: { page: 'family' },
  id_proofs: { page: 'id_proofs' },
  skills_qua: { page: 'skillsAndQualifications' },
  employmentHistory: { page: 'employmentHistory' },
  documents: { page: 'documents' },
  residential: { page: 'residential' },
  furniture: { page: 'furniture' },
  undertaking: { page: 'undertaking' },
  privacy_setting: { page: 'puSetting' },
  ePms: { page: 'ePms' },

  // Directory, referrals and interviews
  employee_search: { page: 'employeeSearch' },
  custom_employee_search: { page: 'customEmployeeSearch' },
  referralEmployees: { page: 'referalList' },
  referCandidate: { page: 'referCandidate' },
  interviewModule: { page: 'interviewModule' },
  interviewPanel: { page: 'interviewPanel' },
  employeeCreation: { page: 'empCreation' },

  // Chat, social wall and greetings
  recentChats: { page: 'recentChats' },
  chatContactList: { page: 'chatContactList' },
  'chat/:code/:name': { page: 'chatLayout' },
  socialWallLayout: { page: 'socialWallLayout' },
  'socialWallLayout/:groupID': { page: 'socialWallLayout' },
  socialWallApprovalLayout: { page: 'socialWallApprovalLayout' },
  socialModule: { page: 'socialModule' },
  wishes: { page: 'greetingsLayout' },

  // Help desk and tickets
  help_desk: { page: 'helpDesk' },
  'supportChat/:ticketId': { page: 'supportChat' },
  elvora: { page: 'elvora' },

  // Performance: dashboards, goals and tasks
  newPMSDashboard: { page: 'newPMSDashboard' },
  pmsdashboard: { page: 'pmsdashboard' },
  pmsstardashboard: { page: 'pmsstardashboard' },
  myPMS: { page: 'myPMS' },
  newGoalPanel: { page: 'newGoalPanel' },
  newGoalList: { page: 'goalsList' },
  newPMSCreateGoal: { page: 'createNewGoal' },
  pmsMainGoalsList: { page: 'pmsGoalsMainList' },
  pmsGoalsList: { page: 'pmsGoalsList' },
  pmsCompleteGoalsList: { page: 'pmsCompleteGoalsList' },
  pmsGoalDetails: { page: 'pmsGoalDetails' },
  allGoals: { page: 'pmsGoalsMainList' },
  addEditGoals: { page: 'pmsAddEditGoalLayout' },
  saveGoals: { page: 'saveGoals' },
  pmsTaskList: { page: 'pmsTaskList' },
  pmsCreateTask: { page: 'pmsCreateTask' },

  // Performance: evaluation and feedback
  evaluateGoals: { page: 'evaluateGoals' },
  evaluateGoalsDetails: { page: 'evaluateGoalsDetails' },
  pmsGoalEvaluationLayout: { page: 'pmsGoalEvaluationLayout' },
  goalEvalSaveFeedback: { page: 'goalEvalFeedback' },
  viewCompetency: { page: 'competency' },
  pmsEvaluateCompetency: { page: 'competencyEvaluation' },
  pmsEvalCompViewmode: { page: 'compEvalViewMode' },
  pmsOthersFeedback: { page: 'othersFeedback' },
  pmsFeedbackRequest: { page: 'pmsRequestFeedBack' },
  myPMSAgile: { page: 'pmsAgile' },
  pmsBadges: { page: 'pmsBadges' },

  // Performance, third and fourth generation
  pmsV3dashboard: { page: 'pmsV3dashboard' },
  pmsV3GoalList: { page: 'pmsV3NewGoalPanel' },
  'pmsV3AddEditGoals/:apTemplateID/:frequncyCodeID/:employeeID/:goalContainerId/:respondentId/:levelId': {
    page: 'pmsV3AddEditGoalLayout',
  },
  pmsV3SaveGoals: { page: 'pmsV3SaveGoals' },
  pmsV3AprRejGoalList: { page: 'pmsV3AprRejGoalLayout' },
  pmsV3ManagerGoalsRoute: { page: 'pmsV3ManagerGoalsLayout' },
  myTeamGoalsLayout: { page: 'myTeamGoalsLayout' },
  pmsV3GoalsWithTaskLayout: { page: 'pmsV3GoalsWithTaskLayout' },
  pmsV3GoalEvaluationLayout: { page: 'pmsV3GoalEvaluationLayout' },
  pmsV3GoalEvalFeedback: { page: 'pmsV3GoalEvalFeedback' },
  pmsV3CompetencyEvaluation: { page: 'pmsV3CompetencyEvaluation' },
  pmsV3CompEvalViewMode: { page: 'pmsV3CompEvalViewMode' },
  pmsV3DummyLayout: { page: 'pmsV3DummyLayout' },
  pmsV4GoalEvaluationLayout: { page: 'pmsV4GoalEvaluationLayout' },
  'pmsV4MatrixAddEditGoals/:apTemplateID/:frequncyCodeID/:employeeID/:goalContainerId/:respondentId/:levelId':
    {
      page: 'pmsV4MatrixAddEditGoalLayout',
    },
  pmsV4MatrixSaveGoals: { page: 'pmsV4MatrixSaveGoals' },
  pmsV4MatrixAprRejGoalLayout: { page: 'pmsV4MatrixAprRejGoalLayout' },
  pmsV4MatrixGoalEvaluationLayout: { page: 'pmsV4MatrixGoalEvaluationLayout' },
  pmsV4MatrixGoalListLayout: { page: 'pmsV4MatrixGoalListLayout' },
  questionerPMS: { page: 'questionerLayout' },

  // Objectives and key results, talent card
  okrDashboard: { page: 'okrDashboard' },
  okrCard: { page: 'okrCardLayout' },
  okrActivities: { page: 'okrActivityLayout' },
  okrObjectiveDetails: { page: 'okrObjectiveDetails' },
  createKraLayout: { page: 'createKraLayout' },
  okrCheckInLayout: { page: 'okrCheckInLayout' },
  okrCommentsLayout: { page: 'okrCommentsLayout' },
  okrMyTeamsLayout: { page: 'okrMyTeamsLayout' },
  okrTeamMembers: { page: 'okrTeamMembersLayout' },
  addTeam: { page: 'addTeamLayout' },
  addTeamMember: { page: 'addTeamMemberLayout' },
  talentProfile: { page: 'talentProfile' },
  talentContactList: { page: 'talentContactList' },

  // Learning: induction of new joiners
  lmsWelcomePage: { page: 'LMSWelcomeLayout' },
  showDocument: { page: 'LMSdocumentLayout' },
  lmsQuiz: { page: 'LMSQuizLayout' },
  lmsFeedback: { page: 'LMSFeedbackLayout' },

  // Learning: courses and their activities
  LMSDashBoard: { page: 'LMSDashBoard' },
  LMSCategories: { page: 'LMSCourseCategories' },
  courseDetails: { page: 'LMSCourseDetails' },
  showLmsCourseActivities: { page: 'LMSCourseActivitiesLayout' },
  showLmsLearningPlan: { page: 'LMSLearningPlanLayout' },
  LMSPresentationActivityLayout: { page: 'LMSPresentationActivityLayout' },
  LMSVideoActivityLayout: { page: 'LMSVideoActivityLayout' },
  LMSScormActivityLayout: { page: 'LMSScormActivityLayout' },
  LMSHvpLayout: { page: 'LMSHvpLayout' },
  LMSQuizActivityLayout: { page: 'LMSQuizActivityLayout' },
  LMSFeedback: { page: 'LMSFeedbackActivityLayout' },
  f2fSessionLayout: { page: 'f2fSessionLayout' },
  LMSIltCoursesFeedback: { page: 'LMSIltFeedSessions' },
  assignmentList: { page: 'lmsAssignmentList' },
  LMSUserAssignment: { page: 'lmsAssignment' },
  LMSUserAddEditAssignment: { page: 'lmsAddEditAssignment' },
  LMSAudioActivityLayout: { page: 'LMSAudioActivityLayout' },
  LMSLessonActivityLayout: { page: 'LMSLessonActivityLayout' },
  LMSSurveyActivityLayout: { page: 'LMSSurveyActivityLayout' },
  LMSUrlActivityLayout: { page: 'LMSUrlActivityLayout' },
  LMSScormPlayerLayout: { page: 'LMSScormPlayerLayout' },
  LMSTakePhotographs: { page: 'LMSTakePhotographs' },
  LMSTrophies: { page: 'LMSTrophiesLayout' },
  LMSLeaderboard: { page: 'LMSLeaderboardLayout' },
  lmsNotificationLayout: { page: 'lmsNotificationLayout' },
  LMSMyTeam: { page: 'LMSMyTeam' },

  // Learning: trainers and observation checklists
  LMSTrainerDashboardLayout: { page: 'LMSTrainerDashboardLayout' },
  LMSTrainersMenu: { page: 'LMSTrainersMenu' },
  LMSTrainingCalendarLayout: { page: 'LMSTrainingCalendarLayout' },
  LMSMarkAttendence: { page: 'LMSMarkAttendence' },
  LMSGenerateJournal: { page: 'LMSJournal' },
  lmsGalleryLayout: { page: 'lmsGalleryLayout' },
  LMSHistoricalDataLayout: { page: 'LMSHistoricalDataLayout' },
  socEval: { page: 'SOCEvaluationLayout' },
  socChklst: { page: 'SOCCheckListLayout' },

  // Rewards: badges, live feed and leader board
  rnrV2Dashboard: { page: 'rnrV2Dashboard' },
  rnrDashboard: { page: 'rnrDashboardLayout' },
  rnrDashboardView: { page: 'rnrDashboardLayout' },
  rnrLiveFeed: { page: 'rnrLiveFeed' },
  allocateMedal: { page: 'allocateMedal' },
  allocatedBadgeDetailsRoute: { page: 'allocatedBadgeDetailLayout' },
  rnrLeaderBoard: { page: 'rnrLeaderBoard' },
  lbProfilePage: { page: 'rnrLeaderBoardProfile' },
  rnrEomList: { page: 'rnrEoMLayout' },
  rnrNominateEoM: { page: 'rnrNominateEoM' },
  medallion: { page: 'medallion' },

  // Rewards: awards and nominations
  rnrAwardDashboard: { page: 'rnrAwardDashboard' },
  rnrAllAward: { page: 'rnrAllAward' },
  rnrAwardWinners: { page: 'rnrAwardWinners' },
  rnrAwardDetails: { page: 'rnrAwardDetails' },
  rnrAwardNominees: { page: 'rnrAwarNominees' },
  rnrNomineeDetailsLayout: { page: 'rnrNomineeDetailsLayout' },
  rnrAwardNominationForm: { page: 'rnrAwardNominationForm' },
  rnrCreateTeamLayout: { page: 'rnrCreateTeamLayout' },
  rnrTeamDetailsLayout: { page: 'rnrTeamDetailsLayout' },
  rnrAwardApproval: { page: 'rnrAwardApproval' },
  rnrAwardHistoryRoute: { page: 'rnrAwardHistoryLayout' },
  rnrJuryMemberLayout: { page: 'rnrJuryMemberLayout' },
  rnrFinalizeNomination: { page: 'rnrFinalizeNomination' },

  // Separation
  eResignDashboard: { page: 'eSeparationDashboard' },
  eResignationForm: { page: 'eResignationFormLayout' },
  eResignationChecklist: { page: 'eResignationChecklistLayout' },
  eResignLoanDetails: { page: 'eSeparationLoanDetails' },
  eResignLeaveDetails: { page: 'eSeparationLeaveDetails' },
  eSeparationAttendanceView: { page: 'eSeparationAttendanceView' },
  eResignTransactionDetails: { page: 'eSeparationTransactionDetails' },
  eResignSelfRevoke: { page: 'eSeparationSelfRevoke' },
  eResignHrRevoke: { page: 'eSeparationHrRevoke' },
  eSeparationHrRevokeForm: { page: 'eSeparationHrRevokeForm' },
  eSepRevokeApproval: { page: 'eSepApprovalRevokeForm' },
  eResignManagerInitiate: { page: 'eSepManagerInitiate' },
  eResignELCInitiate: { page: 'eSepMenuInitiate' },
  eSepMenuInitiate: { page: 'eSepMenuInitiate' },

  // Positions and transfers; `tranfer` is how stored shortcuts spell it
  transfer: { page: 'pmDashboardLayout' },
  tranfer: { page: 'pmDashboardLayout' },
  pmDashboardLayout: { page: 'pmDashboardLayout' },
  showReporteesLayout: { page: 'showReporteesLayout' },
  showAttributesLayout: { page: 'showAttributesLayout' },
  pmLifeCycle: { page: 'pmLifeCycleDashboardLayout' },
  intraOrgDashboard: { page: 'intraOrgTransferDashboardLayout' },
  transferOrderInitiationLayout: { page: 'transferOrderInitiationLayout' },
  myTransferOrderLayout: { page: 'myTransferOrderLayout' },

  // Pensioners, life certificate and organ donation
  pensionerDashboard: { page: 'pensionerDashboardLayout' },
  lifeCertificateDashboard: { page: 'lifeCertificateLayout' },
  lifeCertificate: { page: 'lifeCertificateLayout' },
  pensionerOrganDashboardLayout: { page: 'pensionerOrganDashboardLayout' },
  pensionerOrganDonationLayout: { page: 'pensionerOrganDonationLayout' },

  // Health-care policies
  ambraCareLayout: { page: 'ambraCareLayout' },
  healthCareServicesLayout: { page: 'healthCareServicesLayout' },
  assistPolicyLayout: { page: 'assistPolicyLayout' },
  carePolicyLayout: { page: 'carePolicyLayout' },
  elitePolicyLayout: { page: 'elitePolicyLayout' },
  transactionsListLayout: { page: 'transactionsListLayout' },

  // Welfare, holiday homes and scholarships
  welfareDashboardLayout: { page: 'welfareDashboardLayout' },
  stayListLayout: { page: 'stayListLayout' },
  scholarshipLayout: { page: 'scholarshipLayout' },
  approveRejectReq: { page: 'approveRejectReqLayout' },

  // Role appraisal and staff relations
  cdsDashboardRoute: { page: 'cdsDashboard' },
  'cdsCommonLayout/:tabCode': { page: 'cdsCommonLayout' },
  'cdsCommonLayout/:tabCode/:subTab': { page: 'cdsCommonLayout' },
  cdsAssignGoalsLayout: { page: 'cdsAssignGoalsLayout' },
  cdsCIFTagLayout: { page: 'cdsCIFTagLayout' },
  cdsRevaRolesLayout: { page: 'cdsRevaRolesLayout' },
  'cdsRevaRolesLayout/:repaCode': { page: 'cdsRevaRolesLayout' },
  sundriesDashboardRoute: { page: 'sundriesDashboard' },
  'sundriesCommonPageRoute/:tabCode': { page: 'sundriesCommonLayout' },
} as const satisfies Record<string, Route>

export interface Route {
  /** The page's name, which is also the name of its file. */
  page: keyof Pages
  open?: true
}
