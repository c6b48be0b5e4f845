/*
 * Finds a pensioner by code, lets staff choose a certificate that is due, and hands it in with
 * three statements and a remark. `code` is what stands in the box and `found` is the last answer;
 * details show while the two agree. A choice empties the ticks and the remark, so these belong to
 * the certificate in `transactionObj`. Input that would be lost is asked about first.
 */
import { Strings, textMessages } from '#base/texts'
import { mayDiscard } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { radios } from '#ui/choices'
import { Declarations } from '#ui/declarations'
import { facts } from '#ui/facts'
import { faultText, field, tick } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { icon } from '#ui/icon'
import { sheet } from '#ui/sheet'
import { staying } from '#ui/staying'
import { without } from '#ui/typing'
import { canSubmit, certificateBadge, isOwn, statusName, submissionDate } from '../certificates'
import type { Certificate } from '../lifeCertificate.server'
import { pensionerInfo } from './pensionerInfo'
import { getPensionerDetail, type PensionerDetail, submitBranchVisitLC } from './staff.server'

/**
 * Shown twice: as boxes to tick before submitting, and as disabled ticks on a certificate already
 * handed in.
 */
const statements = [
  'The pensioner has appeared before me in person.',
  'I have checked a proof of identity.',
  'I have received the signed life-certificate form.',
]

/** A family pension has a certificate for each beneficiary. */
const isFamilyPension = ({ transactions }: PensionerDetail) => transactions.some(one => !isOwn(one))

/** Hands in the certificate of a pensioner who has come to the branch; gives true once that is done. */
export default class SubmitCertificate extends View<object, true> {
  @staying @state() private code = ''
  /** What the last search found. It waits unseen while another code stands in the box. */
  @staying @state() private found?: { code: string; details: PensionerDetail | 'none' }
  /**
   * Stays undefined for a family pension until a beneficiary is chosen, and where no certificate
   * is due.
   */
  @staying @state() private transactionObj?: Certificate
  private ticks = new Declarations(this, () => statements.map(statement => t(statement)))
  /**
   * The ticks are not a value of the form, but their fault is reported through it, so one check
   * covers both.
   */
  private form = new Form(this, { remarks: '' }, ({ remarks }) => ({
    ticks: !this.ticks.areMade && 'Please tick every box.',
    remarks: !remarks.trim() && Strings.thisFieldIsRequired,
  }))

  /**
   * After a search for 123, typing 1234 hides the details. Going back to 123 shows them again,
   * with the choice, ticks and remark untouched.
   */
  private get reqDetails() {
    return this.found?.code === this.code ? this.found.details : undefined
  }

  private onSearchInput = (code: string) => {
    this.code = code
  }

  /**
   * Searches for the code in the box. If the user would rather keep the present input, the box
   * gets back the code that it belongs to.
   */
  private getPensionerDetails = async () => {
    const { code, found: before } = this
    if (!code) return
    if (!(await mayDiscard(this))) return this.onSearchInput(before!.code)
    // Emptied before the request, so that a failed search doesn't leave the earlier pensioner on
    // show.
    this.found = undefined
    this.choose(undefined)
    const details = await getPensionerDetail(code)
    // The box may have changed during the wait; an answer for the old code is dropped.
    if (code !== this.code) return
    // "none" tells a search without a match from no search at all, which is undefined.
    this.found = { code, details: details ?? 'none' }
    // Without other beneficiaries there is nothing to choose, so the first certificate is taken.
    // An empty list gives undefined, and `pensioner` then says that none is due.
    if (details && !isFamilyPension(details)) this.choose(details.transactions[0])
  }

  /** What was ticked and written for one beneficiary says nothing of another. */
  private choose = (certificate?: Certificate) => {
    this.transactionObj = certificate
    this.ticks.clear()
    this.form.reset()
  }

  private chooseOther = async (certificate: Certificate) => {
    // Puts the mark back on the earlier choice.
    this.requestUpdate()
    // On a refusal, `transactionObj`, ticks and remark all stay as they were.
    if (await mayDiscard(this)) this.choose(certificate)
  }

  /**
   * The button for this shows while the details match the code and `canSubmit` accepts the chosen
   * certificate, so both can be used here without a further test.
   */
  private submit = async () => {
    const message = await this.form.send(({ remarks }) =>
      submitBranchVisitLC({
        employeeCode: this.code,
        beneficiary: this.transactionObj!.beneficiary,
        remark: remarks,
      }),
    )
    // The server's own words come first; the fixed sentence stands in when it sends none.
    toastAlert(t(message || 'The life certificate was submitted.'))
    this.close(true)
  }

  /**
   * The foot has buttons just for a certificate that can be submitted. While searching, choosing
   * or viewing one that was handed in, there is no foot.
   */
  override render() {
    const { reqDetails } = this
    return sheet(this, {
      title: t(textMessages.messages.lifeCertificateUpdation),
      body: html`<div class="form">
        ${this.search()}
        ${reqDetails === 'none' ? html`<p class="box" role="status">${t(Strings.noDataFound)}</p>` : reqDetails && this.pensioner(reqDetails)}
      </div>`,
      foot:
        reqDetails && canSubmit(this.transactionObj)
          ? html`<div class="d-flex gap-2">
            <button class="btn btn-light flex-fill" @click=${() => this.close()}>${t('Cancel')}</button>
            <button class="btn btn-primary flex-fill" @click=${this.submit}>${t('Submit')}</button>
          </div>`
          : undefined,
    })
  }

  /**
   * A form of its own, so that Enter in the box starts the search and not the submission.
   */
  private search() {
    // Clearing empties the box but not `found`, so typing the same code again brings the details
    // back without a search.
    const clear = { label: t('Clear'), icon: icon('x-lg'), onClick: () => this.onSearchInput('') }
    return html`<form class="d-flex gap-2" role="search" novalidate @submit=${submitting(this.getPensionerDetails)}>
      <div class="flex-fill">
        ${field({
          id: 'pensioner_code',
          label: t('PF index'),
          value: this.code,
          typing: without(/\D/),
          inputMode: 'numeric',
          enterKeyHint: 'search',
          onInput: this.onSearchInput,
          button: this.code ? clear : undefined,
        })}
      </div>
      <button class="btn btn-light flex-shrink-0" ?disabled=${!this.code}>${t('Search')}</button>
    </form>`
  }

  /**
   * Shows the person, then one of three things: a note that nothing is due, the choice of
   * beneficiary for a family pension, or straight away the one certificate. Below a choice come
   * the boxes to fill in, or the facts where it can't be submitted again.
   */
  private pensioner(details: PensionerDetail) {
    const { personalDetail, transactions } = details
    const chosen = this.transactionObj
    if (!transactions.length)
      return html`${pensionerInfo(personalDetail)}<p class="box">${t('No life certificate is due')}</p>`
    return html`
      ${pensionerInfo(personalDetail)}
      ${
        isFamilyPension(details)
          ? radios({
              id: 'beneficiary',
              label: t('Beneficiary'),
              value: chosen,
              choices: transactions.map(value => ({
                value,
                label: value.beneficiary,
                detail: t(statusName(value)),
              })),
              onChange: this.chooseOther,
            })
          : nothing
      }
      ${chosen && (canSubmit(chosen) ? this.toSubmit() : handedIn(chosen))}`
  }

  private toSubmit() {
    return html`
      <div>${this.ticks.show()} ${faultText(this.form.error('ticks'))}</div>
      ${field({ label: t('Remark'), type: 'textarea', ...this.form.bind('remarks') })}`
  }
}

/** A certificate that can't be submitted again. Only staff who handed it in have made the statements. */
const handedIn = (certificate: Certificate) => html`
  ${facts(
    {
      Status: certificateBadge(certificate),
      'Request no.': certificate.registrationId,
      'Submitted on': submissionDate(certificate),
      'Given by': certificate.mode && t(certificate.mode),
      'Decided by': certificate.approverName,
      'Remark of the branch': certificate.remark,
      "Approver's remark": certificate.comment,
    },
    { isInPairs: true },
  )}
  <div class="stack">
    ${statements.map(statement =>
      tick({ label: t(statement), isOn: !!certificate.remark, isDisabled: true, onChange() {} }),
    )}
  </div>`
