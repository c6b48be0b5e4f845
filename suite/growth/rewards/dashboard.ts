/*
 * Answers the requests of a person's own rewards dashboard: badges received, the filtered list of
 * gifts, certificates and the wallet. The lists start from `awardedOf`, so gifts still waiting for
 * approval appear in none of them, and then pass through the period and search filters.
 * Certificates exist in two forms, a picture drawn on request under its own address and a PDF kept
 * as a file. The wallet is no stored account; its balance is counted from the gifts received.
 */
import { addMonths, dayOf } from '#base/days'
import { idsIn, unitOf } from '#suite/attributes'
import { todayOf } from '#suite/calendar'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { addressOf, keepFile } from '#suite/files'
import { pdf } from '#suite/pdf'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { webPage } from '#suite/webPage'
import { awardedOf, type Gift, giftRow, imageOf, mentions, pageOf, yearOf } from './badges'
import { awardedGift, isOfBadges, orRefusal } from './feed'
import { svg } from './pictures'

/**
 * A filter that the query leaves out lets everything pass, and both end dates are included. The
 * ids in `timeStampIds` are numbers of months back from today. A gift must satisfy all of them, so
 * with 3 and 12 the shorter span decides.
 */
function isInPeriod({ time }: Gift, { company, query: { year, fromDate, toDate, timeStampIds } }: Asking) {
  const day = dayOf(time)
  return (
    (!year || year === yearOf(time)) &&
    (!fromDate || day >= fromDate) &&
    (!toDate || day <= toDate) &&
    idsIn(timeStampIds).every(months => day >= addMonths(todayOf(company), -months))
  )
}

/** A role is that of the other person. */
function isAskedFor(gift: Gift, asking: Asking) {
  const { company, person, query } = asking
  const { giver, receiver } = gift
  // 1 asks for gifts given and 2 for gifts received; any other value, or none, accepts both.
  const sides = ({ 1: [giver], 2: [receiver] } as Record<string, Person[]>)[query.givenOrReceived] ?? [
    giver,
    receiver,
  ]
  // For a gift that the asker gave this is the receiver's role, otherwise the giver's. It is also
  // worked out for gifts of strangers, which the test of `sides` then drops.
  const role = unitOf(company, giver === person ? receiver : giver, 'Designation')!
  return (
    sides.includes(person) &&
    isInPeriod(gift, asking) &&
    isOfBadges(gift, query.badgeIds) &&
    mentions(gift, query.searchText) &&
    (!query.roleIds || idsIn(query.roleIds).includes(role.id))
  )
}

const hasWallet = (company: Company) => !!company.configuration.advantageClubEnabled

/**
 * Null means that the company has no wallet, while 0 means a wallet without gifts. Each gift
 * received is worth 50, over all years, so three make 150.
 */
const balanceOf = (company: Company, person: Person) =>
  hasWallet(company) ? awardedOf(company).filter(({ receiver }) => receiver === person).length * 50 : null

/**
 * The x of 240 is the middle of the 480 wide picture, and the group around the lines anchors their
 * text there.
 */
const certificateLine = (y: number, size: number, words: string, colour = '#3d4450') =>
  `<text x="240" y="${y}" font-size="${size}" fill="${colour}">${words}</text>`

const certificatePicture = (company: Company, { kind, giver, receiver }: Gift) =>
  svg(
    '480 300',
    `<rect width="480" height="300" fill="#fdfaf1"/>
    <rect x="14" y="14" width="452" height="272" fill="none" stroke="#b8923a" stroke-width="3"/>
    <g font-family="Georgia, serif" text-anchor="middle">
      ${certificateLine(62, 15, company.name)}
      ${certificateLine(106, 28, 'Certificate of appreciation', '#8a6a1f')}
      ${certificateLine(168, 30, nameOf(receiver))}
      ${certificateLine(206, 16, `${kind.name} from ${nameOf(giver)}`)}
    </g>`,
  )

export const images: Answers['images'] = {
  'certificates/*'({ suite, key }) {
    // The key has the form certificates/DEMO/500, the same path that `giftRow` puts in
    // `certificateImage`. The two must change together.
    const [, code, id] = key.split('/')
    const company = suite.company(code)
    return certificatePicture(company, awardedGift(company, id))
  },
}

export const files: Answers['files'] = {
  rewardWallet: () => webPage('Reward wallet', '<p>Here you spend your points on vouchers and gifts.</p>'),
}

export const microService: Answers['microService'] = {
  rnrGetMyDashboard(asking) {
    const { company, person, query } = asking
    // A code in the query shows another employee's badges. The balance is then null, as it is sent
    // only to its owner.
    const owner = query.employeeCode ? personOf(company, query.employeeCode) : person
    return {
      badgesReceived: awardedOf(company)
        .filter(gift => gift.receiver === owner && isInPeriod(gift, asking))
        .map(({ kind }) => ({ badgeID: kind.id, badgeName: kind.name, badgeImage: imageOf(kind) })),
      advantageClubEnabled: hasWallet(company),
      walletBalance: owner === person ? balanceOf(company, person) : null,
    }
  },

  rnrGetMyBadgesWithReaction(asking) {
    // Filters first and cuts the page afterwards. `orRefusal` is given the page, not the whole
    // list, so a page past the end reaches it empty.
    const gifts = awardedOf(asking.company).filter(gift => isAskedFor(gift, asking))
    return orRefusal(pageOf(gifts, asking.query)).map(gift => giftRow(gift, asking))
  },

  downloadCertificate(asking) {
    const { suite, company, person, query } = asking
    const gift = awardedGift(company, query.Id)
    const { kind, giver, receiver, reason } = gift
    // Comes before both forms of reply, so neither the image address nor the PDF goes to a third
    // person.
    if (![giver, receiver].includes(person)) refuse('This certificate is not yours.')
    // Gives the address of the picture, or null for a gift without a reason. Otherwise a PDF is
    // made and kept anew at each request, and its address is the reply.
    if (query.IsImage === 'true') return giftRow(gift, asking).certificateImage
    const lines = [company.name, `${nameOf(giver)} awarded ${kind.name} to ${nameOf(receiver)}`, reason]
    return addressOf(
      keepFile(suite, new File([pdf('Certificate of appreciation', lines)], 'certificate.pdf')),
    )
  },

  rnrGetWalletBalance: ({ company, person }) => ({ walletBalance: balanceOf(company, person) }),

  // Without a wallet this refuses, whereas the balance above is simply null.
  rnrGetWalletUrl: ({ company }) =>
    hasWallet(company) ? '/suite/files/rewardWallet' : refuse('Your company has no reward wallet.'),
}
