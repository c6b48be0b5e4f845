/*
 * Holds the table of everything the menu can offer and answers what other features ask about an
 * entry: whether this user gets it, where it leads, what it is called and how much waits there.
 * The table is flattened once, on load, into menuEntries and the map byTrigger. Its rules stay
 * functions that are asked anew on each call, because the session, the user, the roles and the
 * header change while the app runs. The steps before, awaited, noticed and decides are only
 * carried along here, for the code that launches entries or handles notices.
 */
import { html, nothing, type TemplateResult } from 'lit'
import { settings } from '#base/settings'
import { t } from '#base/translate'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { appraisalNoticed } from '#features/bank/roleAppraisal/appraisalNoticed'
import { caseNoticed } from '#features/bank/staffRelations/caseNoticed'
import { hasPanelRole } from '#features/career/interviews/panel/roles'
import { beforeReferrals } from '#features/career/referrals/beforeReferrals'
import { beforeManagerInitiation, initiatesForOthers } from '#features/career/separation/roles'
import { isChatOffered } from '#features/company/chat/rooms'
import { unreadMessages } from '#features/company/chat/unread'
import { type BotRole, showBot } from '#features/company/outside/bot'
import {
  dorvekSSOToLaunch,
  launchKelvoProductivityApp,
  showTamrinRadio,
} from '#features/company/outside/sites'
import { beforeClaims, showSurveyInAppBrowser } from '#features/company/outside/survey'
import { launchKelvoLearnApp, openLmsForTamrin } from '#features/growth/learning/launchLearning'
import { beforePms, ownPmsName } from '#features/growth/performance/third/launch'
import { loadTalentCard } from '#features/growth/talent/loadTalentCard'
import { outdateRoster } from '#features/time/roster/store'
import { header } from '#frame/header'
import { latestFeatures } from '#frame/latestFeature'
import { type Address, homeAddress } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { companyConfiguration } from '#session/company'
import { employeeReady } from '#session/employee'
import { checkRole } from '#session/roles'
import { icon } from '#ui/icon'
import { beforeAppraisal, beforeAwards, beforeRewards, showAwaitedVotes } from './before'

declare global {
  interface Settings {
    /** The performance management that the company uses; both are offered where it isn't set. */
    pmsGeneration: 'first' | 'third'
  }
}

/**
 * The conditions flag, isFor and when add up: isOffered wants every one that is given to hold. An
 * entry without them is open to everybody, apart from what isOffered decides about the bank and
 * its pensioners. What depends on the session belongs in a function and not in a plain value,
 * since the table is built only once, when the module loads.
 */
interface Rules {
  /** Offered only where the company's flag of this name is "Y". */
  flag?: string
  /** Offered only to those who lead a team, or who administer the company. */
  isFor?: 'managers' | 'admins'
  /** Whatever else decides whether it is offered. */
  when?: () => unknown
  /** The page that opens instead for some. */
  otherRoute?: () => Address | undefined
  /** Prepares what the page needs before it opens. */
  before?: () => unknown
  /** Opens the part where something waits: a notice or the pending actions have led the user there. */
  awaited?: (notice: string) => unknown
  /** The page of which a notice with these words tells. */
  noticed?: (words: string) => Address | undefined
  /** How much waits there for the user. */
  count?: () => number
  /** Requests that may wait there for the user, and never among the pending actions. */
  decides?: () => unknown
  /** The company's own name for it, where there is one. */
  ownLabel?: () => string | undefined
  /** What it is for, below its name: where that doesn't tell, or another entry is named alike. */
  about?: string
  /** What people look for there, in the menu's search. */
  finds?: string
}

/** The third column is the page that the entry opens, or what it does. */
type Row = readonly [label: string, icon: TemplateResult, lead: Address | (() => unknown), rules?: Rules]

/**
 * Only a capital "Y" counts. As long as the session has no pageNavigationObject, every entry with
 * a flag is hidden, so a menu drawn that early has to be drawn again later.
 */
const hasFlag = (name: string) => sessionVars.pageNavigationObject?.[name] === 'Y'

/**
 * The keys are the values that a rule's isFor may have, and isOffered looks them up by that name.
 * Administrators pass as managers too, even with a TeamCount of 0 or none. An entry that is for
 * managers but not for administrators therefore needs a when of its own, as showReportees has.
 */
const isOneOf = {
  managers: () => !!user?.TeamCount || isOneOf.admins(),
  admins: () => checkRole(['admin', 'setup role']),
}

/**
 * Either flag is enough. A rule's flag takes a single name, so this goes into the entry's when.
 */
const hasLearning = () => ['KelvoLearnApp', 'KelvoLearn'].some(flag => hasFlag(flag))

/**
 * Reads awardDashboardConfig, which is not the value that beforeAwards stores: that one is asked
 * for only when the dashboard opens, too late to decide whether the menu shows it. Without a
 * configuration all three roles are undefined and the entry stays hidden.
 */
function isInAwards() {
  const { isNominator, isApprover, isHR } = sessionVars.awardDashboardConfig ?? {}
  return isNominator || isApprover || isHR
}

/**
 * Returns a function, so that the setting is read when the route is needed and not while the table
 * is being built. Outside the bank it gives undefined, and routeOf then takes the entry's own
 * page: 'rnrV2Dashboard' there, 'rnrDashboard' in the bank.
 */
const inBank = (address: Address) => () => (settings.isAmbraApp ? address : undefined)

/** Who starts the separations of others chooses first what to do. */
const separationMenu = () => (initiatesForOthers() ? 'eSepMenuInitiate' : undefined)

/** Every entry of the app, in the menu's order. Its key is what pins and other features know it by. */
const table = {
  '': {
    showHome: [
      'Home',
      icon('house'),
      'home',
      {
        // The home address may itself be 'pensionerDashboard', hence the same step as in
        // showPensionerDetails: both ways to that page start without a remembered tab.
        before: async () => delete sessionVars.pensionerTab,
        finds: 'birthdays, wishes, announcements, news',
      },
    ],
  },
  Time: {
    punchInOut: [
      'Punch',
      icon('fingerprint'),
      (): unknown => showPopup('punch'),
      { when: () => companyConfiguration().isPunchIn },
    ],
    showAttendanceManagement: [
      'Attendance',
      icon('calendar2-week'),
      'my_swipes',
      {
        flag: 'TnA',
        finds:
          'calendar, absent, working hours, extra time, overtime, outdoor duty, work from home, shift, weekly off',
      },
    ],
    showLeave: [
      'Leave',
      icon('sun'),
      'leaveNavigation',
      {
        flag: 'LMS',
        finds: 'day off, half day, time off, vacation, sick, maternity, compensatory off, balance',
      },
    ],
    showRegularisation: [
      'Regularize',
      icon('clock-history'),
      'reguralizationNav',
      { flag: 'TnA', finds: 'correct, forgot to punch, missed, late' },
    ],
    showTimecard: [
      'Timecard',
      icon('card-checklist'),
      'timecard',
      { flag: 'TimeCard', finds: 'working hours, overtime, attendance' },
    ],
    showHolidayList: ['Holiday List', icon('calendar-heart'), 'holiday_list', { flag: 'HolidayList' }],
    showLeaveEncashment: ['Leave encashment', icon('cash-coin'), 'leaveEncashment', { flag: 'LMS' }],
    locationMapping: [
      'Location Mapping',
      icon('geo-alt'),
      'changeLocation',
      { about: 'Where you can punch', finds: 'customer, site, plant, another place' },
    ],
  },
  'My team': {
    showApprovals: [
      'Pending Actions',
      icon('check-square'),
      'approvals',
      {
        flag: 'MyCompensation',
        // Taken from the header's value, which the bottom menu watches: a new number there redraws
        // the tab with its count.
        count: () => header.value.pendingActions,
        finds: 'approvals, approve, reject, requests',
      },
    ],
    showTeamAttendance: [
      'Team Attendance',
      icon('people'),
      'team_attendance',
      { isFor: 'managers', finds: 'who is away, absent, on leave' },
    ],
    fetchRosterDetails: [
      'Roster',
      icon('arrow-left-right'),
      'mark_attendance',
      { isFor: 'managers', before: outdateRoster, finds: 'shifts, weekly off, rate card, plan' },
    ],
    showOAS: [
      'Attendance Marking System',
      icon('clipboard-check'),
      'oas',
      { isFor: 'managers', when: () => sessionVars.oas_enable !== false, finds: 'half day, absent' },
    ],
    showQRCodeBaseAttendancePage: [
      'QR Attendance',
      icon('qr-code-scan'),
      'QRCodeBaseAttendance',
      { flag: 'qrcodemobile', finds: 'badge, code, scan' },
    ],
    showFaceAttendance: [
      'Face Attendance',
      icon('person-bounding-box'),
      'faceRegistration',
      { finds: 'kiosk, door' },
    ],
    showBiometric: [
      'Biometric attendance',
      icon('hand-index-thumb'),
      'biometricDashboard',
      { isFor: 'admins', finds: 'finger, fingerprint, door' },
    ],
    openTransferMod: [
      'Transfer',
      icon('shuffle'),
      'transfer',
      {
        isFor: 'admins',
        about: 'Positions, promotions and salaries',
        finds:
          'vacant, vacancy, vacancies, free posts, new post, jobs, salary, raise, working days, week, weekly off, leave group, role, acting, deputation',
      },
    ],
    showReportees: [
      'Transfer',
      icon('shuffle'),
      'showReporteesLayout',
      {
        isFor: 'managers',
        // Administrators pass the managers' rule as well. Without this line they would see two
        // entries named 'Transfer', this one and openTransferMod.
        when: () => !isOneOf.admins(),
        about: "Changes somebody's place or role",
      },
    ],
  },
  'Pay and tax': {
    showPaySlips: [
      'Payslips',
      icon('wallet2'),
      'pay_slips',
      { flag: 'Payroll', finds: 'salary slip, wages, bonus' },
    ],
    showTaxation: ['Tax', icon('percent'), 'tax', { flag: 'Tax' }],
    showTaxSimulator: ['Tax simulator', icon('calculator'), 'taxSimulator'],
    showForm16: [
      'Form 16',
      icon('file-earmark-text'),
      'form16',
      { flag: 'Form16', about: 'Your tax certificate and tax return', finds: 'income-tax return, ITR' },
    ],
    showInvestentDashboard: [
      'Investment',
      icon('piggy-bank'),
      'investmentDashboard',
      {
        flag: 'Investment',
        finds: 'tax proofs, declaration, rent, HRA, 80C, previous employer, leave travel scheme',
      },
    ],
    showVpf: ['Voluntary PF', icon('safe'), 'vpf', { finds: 'provident fund' }],
  },
  'Claims and travel': {
    showClaims: [
      'Claims',
      icon('receipt'),
      'claims',
      {
        flag: 'Claim',
        before: beforeClaims,
        finds:
          'expenses, reimbursement, allowance, advance, bills, petrol, cab, taxi, late duty, conveyance, phone, mobile, newspaper, furniture, hotel, meals, food, medical, doctor, leave travel, LTA, school fees, course fees, exam fees, study, certified, certification, qualification, hospital, medicine, relocation, moving, diploma, home travel, journey, LTC, concession',
      },
    ],
    showNewCLaims: [
      'New Claims',
      icon('receipt-cutoff'),
      'newClaims',
      { flag: 'Claim', when: () => !settings.isAmbraApp },
    ],
    showTravel: [
      'Travel',
      icon('airplane'),
      'travel',
      { flag: 'Travel', finds: 'business trip, journey, hotel, train, flight' },
    ],
    showTravelHistory: [
      'Travel History',
      icon('luggage'),
      'travelHistory',
      { flag: 'Claim', when: () => header.value.tripId !== undefined },
    ],
    showMyTransactionHistory: ['Transaction History', icon('send'), 'transaction'],
  },
  Growth: {
    showPMSV3Dashboard: [
      'PMS',
      icon('bar-chart-steps'),
      'pmsV3dashboard',
      {
        flag: 'PMS',
        // Together with the condition of showPMSDashboard this gives three cases: 'third' leaves
        // only this entry, 'first' only the other, and without a setting both are offered. The
        // comparison is with the opposite value for that reason; asking for 'third' here would
        // hide the entry wherever nothing is set. The PMS flag is needed in each case.
        when: () => settings.pmsGeneration !== 'first',
        before: beforePms,
        // Only the assignment matters, the value it returns does not. The route stays the same, so
        // the session is the way to tell the page which tab to open.
        awaited: () => (sessionVars.currentSelectedEpmsTab = 2),
        decides: isOneOf.managers,
        ownLabel: ownPmsName,
        finds: 'goals, appraisal, evaluation, rating, grade, review, performance, feedback',
      },
    ],
    showPMSDashboard: [
      'Goals',
      icon('flag'),
      'newPMSDashboard',
      {
        flag: 'PMS',
        when: () => settings.pmsGeneration !== 'third',
        decides: isOneOf.managers,
        finds:
          'appraisal, evaluation, rating, grade, review, performance, feedback, tasks, achievement, teamwork',
      },
    ],
    showOKRDashboard: [
      'OKR Dashboard',
      icon('bullseye'),
      'okrDashboard',
      {
        flag: 'OKR',
        about: 'Objectives, and how far they are',
        finds: 'objectives, key results, goals, progress, targets, team, group',
      },
    ],
    showTalentProfile: [
      'My Growth',
      icon('graph-up-arrow'),
      'talentProfile',
      {
        flag: 'Talent Card',
        finds: 'promotion, career',
        before: () => loadTalentCard('', { zeroIsNone: true }),
        // The object with the "Y" flags also carries this text. If it is missing or empty,
        // entryLabel falls back to 'My Growth'.
        ownLabel: () => sessionVars.pageNavigationObject?.talentDescription,
      },
    ],
    launchKelvoLearnApp: [
      'Learning',
      icon('mortarboard'),
      launchKelvoLearnApp,
      { when: hasLearning, finds: 'courses, training, induction, onboarding, welcome' },
    ],
    openLmsForTamrin: [
      'Learning portal',
      icon('mortarboard'),
      openLmsForTamrin,
      { when: () => settings.hasLearningPortal, about: "Opens the company's learning site" },
    ],
    showRnrNewDashboard: [
      'Rewards and recognition',
      icon('award'),
      'rnrV2Dashboard',
      {
        flag: 'RNR',
        before: beforeRewards,
        otherRoute: inBank('rnrDashboard'),
        finds: 'awards, badges, points, thank, praise',
      },
    ],
    showRNRModule: ['Live feed', icon('stars'), 'rnrLiveFeed', { flag: 'RNR' }],
    showRnrAwardDashboard: [
      'Award dashboard',
      icon('trophy'),
      'rnrAwardDashboard',
      {
        flag: 'RNR',
        before: beforeAwards,
        awaited: showAwaitedVotes,
        when: isInAwards,
        // Asks the configuration that isInAwards uses, since this has to be known before the
        // dashboard opens. showAwaitedVotes looks at the roles that beforeAwards stores on the way
        // there.
        decides: () => sessionVars.awardDashboardConfig?.isApprover,
        finds: 'nominate, nomination, vote',
      },
    ],
    showRnrAwardWall: [
      'Wall of fame',
      icon('star'),
      'rnrAwardWinners',
      { flag: 'RNR', finds: 'winners, awards' },
    ],
  },
  'People and company': {
    showEmployeeSearch: [
      'Employee Search',
      icon('person-lines-fill'),
      'employee_search',
      {
        flag: 'EmployeeDirectory',
        otherRoute: inBank('custom_employee_search'),
        finds: 'colleague, directory, contact, phone, telephone, mobile',
      },
    ],
    showChatList: [
      'Chat',
      icon('chat-dots'),
      'recentChats',
      {
        when: isChatOffered,
        // The number shows twice: at this entry, and on the menu button of the bottom bar, which
        // asks entryCount for the same entry.
        count: () => unreadMessages.value.count,
        finds: 'messages',
      },
    ],
    showSocialWall: [
      'Social wall',
      icon('postcard-heart'),
      'socialWallLayout',
      {
        flag: 'socialwall',
        ownLabel: () => sessionVars.socialwallName,
        decides: isOneOf.managers,
        finds: 'posts, comments, groups',
      },
    ],
    showTweets: ['Tweets', icon('megaphone'), 'twitterNotifications', { finds: 'news, film, video' }],
    showHrHandbook: [
      'Publication',
      icon('book'),
      'hrHandbook',
      { ownLabel: () => sessionVars.hrHandBook?.screenDescription, finds: 'policies, leave policy, rules' },
    ],
    showInterviewModule: [
      'Interviews',
      icon('person-video2'),
      'interviewModule',
      { flag: 'Recruitment', about: 'With people who apply for a job' },
    ],
    showInterviewPanel: [
      'Interview Panel',
      icon('person-workspace'),
      'interviewPanel',
      { when: () => hasPanelRole() ?? isOneOf.admins(), about: 'Interviews for a promotion' },
    ],
    getReferredCandidates: [
      'My referrals',
      icon('person-plus'),
      'referralEmployees',
      { before: beforeReferrals, finds: 'refer, friend, recommend, candidate, vacancy, vacancies, jobs' },
    ],
    showSurveyInAppBrowser: ['Surveys', icon('ui-checks'), () => showSurveyInAppBrowser()],
    launchKelvoProductivityApp: [
      'Productivity app',
      icon('rocket-takeoff'),
      launchKelvoProductivityApp,
      { when: () => settings.productivityApp },
    ],
    showTamrinRadio: ['Radio', icon('broadcast'), showTamrinRadio, { when: () => settings.radioURL }],
    showReports: ['Reports', icon('bar-chart'), 'powerBiReports', { finds: 'figures, company, attendance' }],
    dorvekSSOToLaunch: [
      'Company reports',
      icon('bar-chart'),
      dorvekSSOToLaunch,
      {
        // The address doubles as the switch: without one there is nothing to open, so the entry
        // isn't offered. The radio, the chatbot and the productivity app follow the same pattern.
        when: () => settings.reportSiteURL,
        about: "Opens the company's report site",
        finds: 'figures, month',
      },
    ],
  },
  'My employment': {
    openMyProfile: [
      'My profile',
      icon('person-circle'),
      'myProfile',
      {
        before: employeeReady,
        finds:
          'address, privacy, consent, bank account, family, marriage, spouse, wife, husband, children, school, education allowance, nominee, provident fund, PF, emergency contact, blood group, passport, visa, PAN, Aadhaar, driving licence, skills, certificates, diploma, promotion, documents, letters, manager, phone, telephone, mobile, furniture, picture, photo',
      },
    ],
    showDigitalId: [
      'My ID card',
      icon('person-vcard'),
      async (): Promise<unknown> => (await import('#features/account/identity/digitalId')).showDigitalId(),
      { flag: 'DigitalIdMobile', when: () => sessionVars.kelvoIDConfig !== 2 },
    ],
    scanQRCodeDigitalSignature: [
      'Scan an ID',
      icon('upc-scan'),
      async (): Promise<unknown> =>
        (await import('#features/account/identity/digitalId')).scanQRCodeDigitalSignature(),
      { flag: 'DigitalScan' },
    ],
    cowinLaunch: [
      'Vaccination certificate',
      icon('shield-plus'),
      (): unknown => showPopup('kelvoIDAcknowledgePopup', { source: 'cowin' }),
      { when: () => companyConfiguration().enableCowin && settings.vaccinationPortalURL },
    ],
    openResignDashboard: [
      'Separation',
      icon('door-open'),
      'eResignDashboard',
      {
        otherRoute: separationMenu,
        finds: 'resignation, retirement, notice, quit, exit, experience letters, loan',
      },
    ],
    showELCInitiate: [
      'Initiate separation',
      icon('person-x'),
      'eResignELCInitiate',
      { when: initiatesForOthers },
    ],
    showManagerInitiateForm: [
      'Manager Initiation',
      icon('person-dash'),
      'eResignManagerInitiate',
      { when: initiatesForOthers, before: beforeManagerInitiation },
    ],
    showHrRevoke: [
      'HR Revoke',
      icon('arrow-counterclockwise'),
      'eResignHrRevoke',
      { flag: 'EResignHRCall', finds: 'resignation, separation, withdraw, stay' },
    ],
  },
  'Bank services': {
    showCarePolicies: [
      'Health Care Services',
      icon('heart-pulse'),
      'healthCareServicesLayout',
      {
        // isOfPensioner is a constant declared further down. That works because this function runs
        // only when a route is asked for, after the whole module has loaded; calling it while the
        // table is built would throw.
        otherRoute: () => (isOfPensioner() ? 'ambraCareLayout' : undefined),
        finds: 'insurance, medical help, medical policy, mediclaim, health card, hospital',
      },
    ],
    showOrganDonation: ['Organ Donation', icon('heart'), 'pensionerOrganDashboardLayout'],
    showScholarship: [
      'Scholarship',
      icon('backpack'),
      'scholarshipLayout',
      { decides: () => true, finds: 'school, college, fees, education, children' },
    ],
    showWelfareDashboard: [
      'Welfare',
      icon('house-heart'),
      'welfareDashboardLayout',
      {
        about: 'Guest houses and holiday homes',
        // Leaves a mark in the session for the page, because the address is the same whether or
        // not a decision waits there.
        awaited: () => (sessionVars.opensStayDecisions = true),
        finds: 'room, stay, booking, hotel, night',
      },
    ],
    showLifeCertificate: [
      'Life certificate',
      icon('patch-check'),
      'lifeCertificateDashboard',
      {
        flag: 'LifeCertificate',
        // No role known here tells who decides, so nobody is ruled out. Entries where only those
        // with a team or administrators decide give isOneOf.managers instead.
        decides: () => true,
        // Sets the value both ways, so a mark from an earlier notice doesn't linger: 'Branch Visit
        // due' gives true, and a later 'Certificate received' gives false again. Capitals don't
        // matter.
        awaited: notice => (sessionVars.opensBranchVisits = /branch visit/i.test(notice)),
        finds: 'pension, pensioner, video',
      },
    ],
    cdsDashboardRoute: [
      'Role appraisal',
      icon('kanban'),
      'cdsDashboardRoute',
      {
        before: beforeAppraisal,
        decides: isOneOf.managers,
        noticed: appraisalNoticed,
        finds:
          'KRA, goals, targets, weightage, CIF, customers, feedback, performance, grade, review, discussion, talk',
      },
    ],
    sundriesDashboardRoute: [
      'Staff relations',
      icon('folder2-open'),
      'sundriesDashboardRoute',
      {
        decides: () => true,
        noticed: caseNoticed,
        finds:
          'case, disciplinary, explain, explanation, appeal, penalty, punishment, censure, reference, silver jubilee award, gift, long service, 25 years, anniversary',
      },
    ],
    showMyTransferOrder: [
      'My Transfer Order',
      icon('signpost'),
      'myTransferOrderLayout',
      { flag: 'TransferOrder', about: 'Orders that move you, and their letters' },
    ],
    showTransferOrderInitiation: [
      'Transfer Order Initiation',
      icon('signpost-split'),
      'transferOrderInitiationLayout',
      { isFor: 'managers', about: 'Gives somebody a position at another branch' },
    ],
    showPMLifeCycle: [
      'Order Initiation',
      icon('diagram-3'),
      'pmLifeCycle',
      { isFor: 'admins', about: 'Transfer orders: start, change, relieving and reporting' },
    ],
    showIntraOrgDashboard: [
      'Transfer Initiation',
      icon('building-up'),
      'intraOrgDashboard',
      { isFor: 'admins', about: 'Transfers within the organisation' },
    ],
    showPensionerDetails: [
      'Pensioner dashboard',
      icon('person-heart'),
      'pensionerDashboard',
      // Pensioners have it as their home; to anybody else it is empty.
      { when: () => false, before: async () => delete sessionVars.pensionerTab },
    ],
  },
  Help: {
    showBot: [
      'Chatbot',
      icon('robot'),
      (): unknown => showBot(rolesForBot()),
      { when: () => settings.chatBotURL },
    ],
    showHelpDesk: [
      'Help Desk',
      icon('life-preserver'),
      'help_desk',
      {
        flag: 'Helpdesk',
        about: 'Ask for yourself, and read the answers',
        finds: 'HR, laptop, complaints, tickets',
      },
    ],
    showTicketModule: [
      'Tickets',
      icon('ticket-perforated'),
      'elvora',
      {
        ownLabel: () => sessionVars.Helpdeskname,
        about: 'Tickets that you raised, or others for you',
        decides: () => true,
        finds: 'complaints, help, medical insurance, mediclaim, health card, benefits',
      },
    ],
    showFeedbackModule: ['App feedback', icon('chat-heart'), 'appFeedback'],
    showAssetsManagement: [
      'Assets Dashboard',
      icon('laptop'),
      'assetsDashboard',
      { flag: 'assetsManagement', finds: 'laptop, equipment' },
    ],
    showSettings: [
      'Settings',
      icon('gear'),
      'settings',
      {
        finds:
          'password, PIN, language, Hindi, English, dark, theme, colour, notifications, device, phone, lost, stolen, what’s new, version',
      },
    ],
  },
} satisfies Record<string, Record<string, Row>>

/**
 * The satisfies above checks every row and still keeps the exact keys. Trigger is drawn from them,
 * so a new row extends it by itself, and a misspelt trigger in another file doesn't compile.
 * Annotating the table as a Record would widen the keys to plain strings and lose that.
 */
type Groups = typeof table

/** The name of an entry. */
export type Trigger = { [Group in keyof Groups]: keyof Groups[Group] & string }[keyof Groups]

/**
 * A row of the table with names for its columns, together with its key and its group. The rules
 * lie flat beside them and not in an object of their own, so functions such as isOffered can pick
 * out just the fields they need.
 */
export interface MenuEntry extends Rules {
  trigger: Trigger
  group: string
  label: string
  icon: TemplateResult
  /**
   * Either an address or a function to run; routeOf tells them apart by typeof.
   */
  lead: Row[2]
}

/**
 * Object.entries keeps the order in which such keys are written, so moving a row in the table
 * moves it in the menu. The row showLeave under Time becomes { trigger: 'showLeave', group:
 * 'Time', label: 'Leave', flag: 'LMS' } with its icon, lead and finds. A row without rules spreads
 * undefined, which adds nothing. The cast is needed because Object.entries knows its keys only as
 * strings.
 */
export const menuEntries: MenuEntry[] = Object.entries(table).flatMap(([group, rows]) =>
  Object.entries<Row>(rows).map(([trigger, [label, icon, lead, rules]]) => ({
    trigger: trigger as Trigger,
    group,
    label,
    icon,
    lead,
    ...rules,
  })),
)

/**
 * Keyed by any string, so that usedLast can look up names that the table may not have. A trigger
 * has to be unique across all groups, since the later of two equal ones would replace the earlier
 * here.
 */
const byTrigger = new Map<string, MenuEntry>(menuEntries.map(entry => [entry.trigger, entry]))

/**
 * The assertion holds because a Trigger is by its type a key of the table. For a name from
 * elsewhere, ask byTrigger and expect undefined.
 */
export const entryOf = (trigger: Trigger) => byTrigger.get(trigger)!

/**
 * An empty name from the company counts as none, which is why this is || and not ??. Both kinds of
 * name go through t().
 */
export const entryLabel = ({ label, ownLabel }: MenuEntry) => t(ownLabel?.() || label)

/** Its number, where something waits. */
export const entryCount = ({ count }: MenuEntry) => {
  // Neither an entry without a count nor a count of 0 draws a badge; a 3 draws one with 3 in it.
  const waiting = count?.()
  return waiting ? html`<span class="count">${waiting}</span>` : nothing
}

/** The address of the page that an entry opens, if it opens one. */
export function routeOf({ lead, otherRoute }: MenuEntry): Address | undefined {
  // Such an entry runs something instead of opening a page, so callers have to reckon with
  // undefined.
  if (typeof lead === 'function') return
  // The 'home' in the table only stands for the home page, whose real address homeAddress() works
  // out on each call. It comes before otherRoute, which therefore has no effect on this entry.
  if (lead === 'home') return homeAddress()
  // The other page wins where there is one: a search for employees opens 'custom_employee_search'
  // in the bank and 'employee_search' elsewhere.
  return otherRoute?.() ?? lead
}

/** What the bank's pensioners see of all this. */
const forPensioners: Trigger[] = [
  'showHome',
  'showHolidayList',
  'showCarePolicies',
  'showOrganDonation',
  'showScholarship',
  'showWelfareDashboard',
]

/** The login knows it before the token with the roles comes. */
const isOfPensioner = () =>
  user?.mServiceJWTParse ? checkRole(['pensioner']) : homeAddress() === 'pensionerDashboard'

/** Whether the company offers a feature to this user. */
export function isOffered({ trigger, group, flag, isFor, when }: MenuEntry) {
  // offeredBy passes an entry with its flag set to undefined to skip just this test, and so learns
  // whether the flag alone stands between the user and the entry.
  if (flag && !hasFlag(flag)) return false
  if (isFor && !isOneOf[isFor]()) return false
  if (when && !when()) return false
  // Outside the bank the decision ends here: the group 'Bank services' is hidden as a whole, and
  // the rules for pensioners below don't apply.
  if (!settings.isAmbraApp) return group !== 'Bank services'
  const isPensioner = isOfPensioner()
  // Has to come before the general line, which would offer it to the staff as well and to
  // pensioners with the role 'separated'.
  if (trigger === 'showWelfareDashboard') return isPensioner && !checkRole(['separated'])
  // Staff see all that passed the tests above, pensioners only what is on their list. Being listed
  // isn't enough: showHolidayList still needs its flag.
  return !isPensioner || forPensioners.includes(trigger)
}

/** The names of what the user loses in the menu without this flag. */
export const offeredBy = (flag: string) =>
  menuEntries.filter(entry => entry.flag === flag && isOffered({ ...entry, flag: undefined })).map(entryLabel)

/** The entries behind the features that the chat bot knows, by the bot's codes. */
const knownToBot: Record<string, Trigger> = {
  Attendance: 'showAttendanceManagement',
  RNR: 'showRNRModule',
  Approval: 'showApprovals',
  EmployeeDirectory: 'showEmployeeSearch',
  Helpdesk: 'showHelpDesk',
  FAQ: 'showHrHandbook',
  HRHandbook: 'showHrHandbook',
}

/**
 * Worked out each time the bot opens, because what is offered can change during a session. The
 * codes FAQ and HRHandbook share an entry and so get the same answer. Every known code is sent,
 * with 'N' for what the user doesn't have, and none is left out.
 */
const rolesForBot = (): BotRole[] =>
  Object.entries(knownToBot).map(([ScreenCode, trigger]) => ({
    ScreenCode,
    Applicable: isOffered(entryOf(trigger)) ? 'Y' : 'N',
  }))

/** The features that the user opened last, newest first. */
export const usedLast = () =>
  latestFeatures()
    .flatMap(trigger => byTrigger.get(trigger) ?? [])
    .filter(isOffered)
