/*
 * Shows the candidates whom the user referred, page by page, as a list or a grid, and links to the
 * form for a new one. Rows that were fetched ahead serve the first request; the others go to the
 * server. The layout is kept in localStorage, and remember brings that and the header's icon in
 * line with the field after a change.
 */
import { joinNames } from '#base/lines'
import { quiet } from '#server/servers'
import './referrals.css'
import { header } from '#frame/header'
import { html, state, t, View } from '#frame/view'
import { toldDay } from '#ui/dayName'
import { icon } from '#ui/icon'
import { mailText } from '#ui/mailText'
import { Paged } from '#ui/paged'
import { avatar } from '#ui/person'
import { takeFetchedAhead } from './beforeReferrals'
import { type Candidate, getReferredCandidates, referralsPageSize } from './referrals.server'

type Layout = 'list' | 'grid'

const otherThan = (layout: Layout) => (layout === 'list' ? 'grid' : 'list')

/**
 * The name is joined from its parts only where FullName is empty. Tags come as one text, in which
 * 'Quality,Fresher' becomes 'Quality, Fresher'.
 */
function candidateCard(candidate: Candidate) {
  const { FirstName, LastName, EMAILID, CountryCode, Mobile, Tags, CreatedDate } = candidate
  const name = candidate.FullName || joinNames(FirstName, LastName)
  return html`<article class="list-group-item">
    ${avatar(name, candidate.ApplicantPhoto)}
    <span>
      <b>${name}</b>
      <small>${mailText(EMAILID)}</small>
      <small>${Mobile && `${CountryCode} ${Mobile}`}</small>
      <small class="text-primary">${Tags.replace(/,\s*/g, ', ')}</small>
      <small>${CreatedDate && `${t('Referred on')} ${toldDay(CreatedDate)}`}</small>
    </span>
  </article>`
}

export default class ReferalList extends View {
  /**
   * Anything other than 'grid' means the list, be it nothing or an unknown word.
   */
  @state() private layout: Layout = localStorage.getItem('referral_view') === 'grid' ? 'grid' : 'list'

  /**
   * takeFetchedAhead hands its rows out once, so only the first call can get them, and that is the
   * one for page 1. An empty array counts as an answer too, as ?? passes over only null and
   * undefined.
   */
  private candidates = new Paged(
    this,
    async index => takeFetchedAhead() ?? getReferredCandidates(index, quiet),
    { size: referralsPageSize, first: 1 },
  )

  /**
   * Replaces an unknown stored word at once and gives the header its first icon.
   */
  override init() {
    this.remember()
  }

  changeView() {
    this.layout = otherThan(this.layout)
    this.remember()
  }

  private remember() {
    localStorage.setItem('referral_view', this.layout)
    // The icon stands for the layout that a tap would bring, not for the present one.
    header.set({ toggleIcon: otherThan(this.layout) })
  }

  override render() {
    return html`
      <main class="app-main">
        ${this.candidates.show(candidateCard, {
          className: this.layout === 'grid' ? 'stack candidate-grid' : 'list-group',
          empty: {
            icon: icon('person-plus'),
            title: t('No referrals yet'),
            text: t('The candidates whom you refer appear here.'),
          },
        })}
      </main>
      <div class="app-actions">
        <a class="btn btn-primary w-100" href="#referCandidate">${t('Refer a candidate')}</a>
      </div>`
  }
}
