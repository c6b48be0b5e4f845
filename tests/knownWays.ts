/*
 * Keeps, under the name of a popup, who logs in, on which route, and the taps that lead from there
 * to the popup. The tests of every form log in with the first part and hand the suite to `open`,
 * then fill in whatever popup is on show. They also use the names by themselves: a popup listed
 * here is passed over where popups are opened without a real record, and its own way has to get
 * its form tried. Two small builders serve the ways that differ only in a section or an action.
 */
import { page } from 'vitest/browser'
import { fakeDevice } from '#device/fake'
import type { Address } from '#frame/pages'
import { sheetsOf } from '#suite/growth/performance/store'
import type { Suite } from '#suite/suite'
import { answer, onCard } from './appraisalWalks'
import { openCase } from './caseWalks'
import { fill } from './claimWalks'
import { fromPanels } from './goalWalks'
import { openBank } from './pensioner'
import { picture } from './pictures'
import { act, findHolder } from './positionWalks'
import { edit, openSection } from './profile'
import { startFor } from './scholarshipWalks'
import { openBooking, openRooms, search, take } from './stayWalks'
import { button, field, tab, told } from './taps'

interface Way {
  as: string
  company?: 'AMBRA'
  route: Address
  /**
   * Starts on `route` after the login and ends with the popup on show. It may run twice: if the
   * app lets the filled popup close without a question, the test calls it again and expects the
   * entry to stand there. A step that changes data must bear being repeated.
   */
  open: (suite: Suite) => Promise<unknown>
}

/**
 * The popups for a position's holder differ only in the action tapped once E1003 has been found.
 */
const withHolder = (action: string): Way => ({
  as: 'H1001',
  route: 'transfer',
  async open() {
    await findHolder('E1003')
    await act(action)
  },
})

/**
 * In here `edit` is the name of the button to tap, not the helper imported from the profile steps.
 * `choose` is for a form that needs one more choice after that tap.
 */
const ofPensioner = (section: string, edit: string | RegExp, choose?: () => Promise<unknown>): Way => ({
  as: 'P1001',
  company: 'AMBRA',
  route: 'pensionerDashboard',
  async open() {
    await button(`${section} Show`).click()
    // A pattern such as `/^Edit:/` can fit several buttons; the first one will do.
    await button(edit).first().click()
    await choose?.()
  },
})

/** The ways to forms that nobody finds who just taps whatever there is. */
export const knownWays: { [Name in keyof Popups]?: Way } = {
  changePasswordPopupView: {
    as: 'E1001',
    route: 'settings',
    async open() {
      await button(/^Active sessions/).click()
      await button('Change password', page.getByRole('dialog')).click()
      // What nobody may see is typed only into a field that shows it.
      await button('Show password').first().click()
    },
  },
  familyPopup: { as: 'E1001', route: 'family', open: () => button('Add member').click() },
  applyNomination: {
    as: 'E1001',
    route: 'family',
    // The order counts: the section is opened, then its Provident Fund entry is put into editing,
    // and only then is a nominee added.
    async open() {
      await openSection('Nominations')
      await edit('Provident Fund')
      await button('Add nominee').click()
    },
  },
  interviewFeedback: { as: 'M1001', route: 'interviewModule', open: () => button(/^Aarav Mehta/).click() },
  approvalBookingDetailsPopup: {
    as: 'P1004',
    company: 'AMBRA',
    route: 'welfareDashboardLayout',
    async open() {
      await tab('Approve/Reject Requests').click()
      await openBooking(518)
    },
  },
  createAppealReviewPopupView: {
    as: 'E1001',
    company: 'AMBRA',
    route: 'sundriesDashboardRoute',
    async open() {
      await button(/^Appeal and review/).click()
      await button('New appeal or review').click()
    },
  },
  sundriesSubmitExplanationPopupView: {
    as: 'E1003',
    company: 'AMBRA',
    route: 'sundriesDashboardRoute',
    async open() {
      await button(/^Call for explanation/).click()
      await openCase('Anita Joseph')
    },
  },
  cdsCIFApproveRejectPopupView: {
    as: 'M1001',
    company: 'AMBRA',
    route: 'cdsCommonLayout/myteam',
    async open() {
      await tab('CIF approval').click()
      await onCard('Priya Nair, Relationship Manager', 'View CIF')
      await button('Set end date').first().click()
    },
  },
  submitLifeCertReq: {
    as: 'M1001',
    company: 'AMBRA',
    route: 'lifeCertificateDashboard',
    // The form is reached through a search, so the pensioner's index has to be entered first.
    async open() {
      await button('Submit for a pensioner').click()
      await field('PF index').fill('1001')
      await button('Search').click()
    },
  },
  pensionerFaceRecognitionPopup: {
    as: 'P1002',
    company: 'AMBRA',
    route: 'pensionerDashboard',
    async open() {
      await tab('Life certificate').click()
      await button(/^Face capture/).click()
    },
  },
  pensionerPledgeOrganPopup: {
    as: 'P1002',
    company: 'AMBRA',
    route: 'pensionerOrganDashboardLayout',
    open: () => button('Pledge your organs').click(),
  },
  pensionerDependentEditPopup: ofPensioner('Dependent Details', /^Edit:/),
  pensionerIdentityEditPopup: ofPensioner('Identity', 'Edit: Identity', () =>
    page.getByRole('radio', { name: 'PAN' }).click(),
  ),
  pensionerProfileApprovalPopup: {
    as: 'P1001',
    company: 'AMBRA',
    route: 'pensionerDashboard',
    async open(suite) {
      await button('Change photo').click()
      // Has to be set before the next tap, which asks the device for a picture.
      fakeDevice.file = picture('me.jpg')
      await button('Choose a picture').click()
      await button('Submit').click()
      await told('sent for approval')
      // Goes on as M1001 with the same suite, so that the request the pensioner has just sent is
      // there to be opened. That is why the way waits for the message first.
      await openBank('M1001', { suite, route: 'approvals' })
      await button(/^Pensioner Profile/).click()
      await button(/^Ramesh Bhatt P1001 New profile picture/).click()
      await button('View').click()
    },
  },
  pensionerEditAddressPopup: ofPensioner('Addresses', 'Edit: Permanent address'),
  guestHouseDetailsView: {
    as: 'P1001',
    company: 'AMBRA',
    route: 'welfareDashboardLayout',
    async open() {
      await search('Guest House', ['Maharashtra', 'Pune', 'Shivajinagar'], ['Official', 'Inquiry or hearing'])
      await openRooms()
      await take('102, Bed A')
      await button('Next').click()
    },
  },
  kraDetailsPopup: {
    as: 'M1001',
    company: 'AMBRA',
    route: 'cdsCommonLayout/myteam',
    async open() {
      // The way to the CIF popup above takes her card as Relationship Manager, so the role in the
      // name tells the two cards apart.
      await onCard('Priya Nair, Credit Officer', 'Confirm Role')
      await button('Choose KRAs').click()
      // Comes from the appraisal steps and takes the dialog's name before the button's, unlike the
      // `answer` of the goal steps, which takes only a button.
      await answer('Role Confirmation', 'Ok')
    },
  },
  applyScholarship: {
    as: 'E1002',
    company: 'AMBRA',
    route: 'scholarshipLayout',
    open: () => startFor('Isha Desai'),
  },
  medicalVoucher: {
    as: 'E1001',
    company: 'AMBRA',
    route: 'claims',
    async open() {
      await button(/^Medical Reimbursement Balance/).click()
      // Vouchers come after the step that Next leads to, so the claim's own fields are filled in
      // first, with a treatment that ends after it begins: 10 to 20 December.
      await fill({
        'Sub Category': 'Dental treatment',
        'Treatment Taken By': 'Priya Nair',
        'Treatment From': '2026-12-10',
        'Treatment To': '2026-12-20',
        'Name Of Doctor': 'Dr. Rao',
        'Qualification Of Doctor': 'MBBS',
      })
      await button('Next').click()
      await button('Add Voucher').click()
    },
  },
  positionCodeEmployeeEditDetails: withHolder('Edit attendance, leave and calendar groups'),
  positionCodeTransfer: withHolder('Transfer or promotion'),
  pmsCommentPopupView: {
    as: 'E1001',
    route: 'newGoalPanel',
    async open(suite) {
      // Moves E1001's own sheet to the stage `self` before the evaluation is opened. Without a
      // sheet for E1001 this line throws, and the test ends here.
      sheetsOf(suite.company('DEMO')).find(({ owner }) => owner.code === 'E1001')!.stage = 'self'
      // Logs in once more, now with the changed suite, and opens the card "Goal evaluation, Priya
      // Nair, Appraisal 2026-2027". A new suite would not have the stage set above.
      await fromPanels('E1001', 'Goal evaluation', 'Priya Nair', suite)
      await button(/^Comments/)
        .first()
        .click()
    },
  },
  edBankDetailsPopup: {
    as: 'E1001',
    route: 'aboutMe',
    async open() {
      await openSection('Bank details')
      await button('Add').click()
    },
  },
  skillDetailsPopup: { as: 'E1001', route: 'skills_qua', open: () => button('Add').click() },
  applyWorkFromHome: {
    as: 'E1001',
    route: 'my_swipes',
    // The day is opened first, and the request is then made from it.
    async open() {
      await button(/^30 December/).click()
      await button('Work from home').click()
    },
  },
}
