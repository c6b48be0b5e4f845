/*
 * Gives a badge that the user does not pick directly: the business impact brings its reaches, and
 * impact and reach together bring the badge. Badge and colleague then form the `gift`, for which
 * the approvers' details and the award limit are fetched. Each step follows the one before it, so
 * a change at the top works its way down. Giving is possible once the limit check has come back
 * without a refusal and the form passes its own checks. After a successful gift the form and the
 * files are emptied.
 */
import { oneAtATime } from '#base/oneAtATime'
import { photosAndDocuments } from '#device/chosenFiles'
import { toastAlert } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { Attachments, held } from '#ui/attachments'
import { radios } from '#ui/choices'
import { faultText, field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { colleagueField } from '../colleagueField'
import { type RewardColleague, searchColleagues } from '../rewards.server'
import { approvalProcess, askAndGive, badgeRow, givingPage, reasonText } from './formParts'
import {
  assignRovanBadge,
  checkForAwardLimit,
  getBusinessImpacts,
  getbadgeDetails,
  getReachOfImpactsList,
  getSelectedBadgeDetails,
} from './giving.server'

const longestComment = 2000
const longestDescription = 50

/**
 * Returns the first fault found: blank, then too long, then whatever the shared reason check says.
 * The length includes outer spaces, so with a longest of 50, a text of 50 characters passes and
 * one of 51 does not.
 */
function faultOf(text: string, whenEmpty: string, longest: number) {
  if (!text.trim()) return whenEmpty
  if (text.length > longest) return `${t('The most characters allowed:')} ${longest}`
  return reasonText.fault?.(text)
}

const oneRow = () => loadingRows(1)

/** The form in which the badge follows from the impact of the colleague's work and its reach. */
export default class RovanAllocateMedalView extends View {
  /**
   * The second function checks the two texts only. Impact, reach and colleague need no message
   * there, because without them there is no gift and `give` stops.
   */
  private form = new Form(
    this,
    {
      impactId: '' as Id,
      reachId: '' as Id,
      colleague: undefined as RewardColleague | undefined,
      comment: '',
      description: '',
    },
    ({ comment, description }) => ({
      comment: faultOf(comment, 'Please provide reason to give this badge.', longestComment),
      description: faultOf(description, 'Please enter the certificate description.', longestDescription),
    }),
  )
  private files = new Attachments(this, held, {
    limit: 5,
    takes: { endings: photosAndDocuments },
    hint: t('Document or photo'),
  })
  private impacts = new Fetched(this, getBusinessImpacts)
  /**
   * With no impact chosen the key is undefined, so there is nothing to ask reaches for.
   */
  private reaches = new Following(this, () => this.form.values.impactId || undefined, getReachOfImpactsList)
  /**
   * Asks for a badge only while the reach belongs to the present impact. If reach 3 was chosen
   * under one impact and the next offers 4 and 5, `hasReach` is false and the old pair is not
   * looked up.
   */
  private badge = new Following(
    this,
    () =>
      this.hasReach && {
        BusinessImpactId: this.form.values.impactId,
        ReachOfImpactId: this.form.values.reachId,
      },
    getbadgeDetails,
  )
  private details = new Following(this, () => this.gift, getSelectedBadgeDetails)
  /**
   * Checks whether this colleague may still receive this badge. The answer is used twice: its
   * refusal is shown under the colleague, and it decides `canGive`.
   */
  private limit = new Following(
    this,
    () => this.gift,
    async ({ badgeId, AllocatedEmployeeCode }, signal) => {
      const limit = await checkForAwardLimit({
        BadgeID: badgeId,
        ReceiverEmployeecode: AllocatedEmployeeCode,
      })
      // A check that was overtaken by another choice must not raise a message about the earlier
      // one.
      if (limit.refusal && !signal.aborted) toastAlert(t(limit.refusal), 4000)
      return limit
    },
  )

  /** A reach that was chosen earlier counts where the present impact has it too. */
  private get hasReach(): boolean {
    return !!this.reaches.value?.some(({ value }) => isSameId(value, this.form.values.reachId))
  }

  /**
   * Undefined until both badge and colleague are known, which holds back the details, the limit
   * check and the giving alike.
   */
  private get gift(): { badgeId: Id; AllocatedEmployeeCode: string } | undefined {
    const { colleague } = this.form.values
    const badgeId = this.badge.value?.badgeId
    return badgeId && colleague ? { badgeId, AllocatedEmployeeCode: colleague.code } : undefined
  }

  /**
   * Compares with the empty string on purpose: while the check is running or after it failed,
   * refusal is undefined, and that must not count as permission.
   */
  private get canGive() {
    return this.limit.value?.refusal === ''
  }

  /**
   * The gift is read once at the start, so the badge and the colleague that are sent are the ones
   * that passed the limit check, even if the fields change meanwhile.
   */
  private give = oneAtATime(async () => {
    const { gift } = this
    if (!gift || !this.canGive || !this.form.check()) return
    const give = () =>
      this.form.send(({ impactId, reachId, comment, description }) => {
        // The names cross over here: the comment goes out as `description`, and the form's
        // description as `certificateDescription`.
        const award = {
          allocatedEmployeeCode: gift.AllocatedEmployeeCode,
          badgeId: gift.badgeId,
          businessImpactId: impactId,
          reachOfImpactId: reachId,
          description: comment,
          certificateDescription: description,
        }
        return assignRovanBadge(award, this.files.data)
      })
    // Without a success the texts and files stay, so the user can try again.
    if (!(await askAndGive(give, this.details.value?.approvers))) return
    this.form.reset()
    // The files are kept outside the form, so resetting the form does not empty them.
    this.files.clear()
  })

  /**
   * Answers an attempt to choose a colleague too early, and names the earliest step that is still
   * open.
   */
  private tellWhatIsMissing = () =>
    toastAlert(
      t(
        this.form.values.impactId
          ? 'Please select reach of impact first.'
          : 'Please select business impact first.',
      ),
    )

  override render() {
    return givingPage(this.fields(), this.give, { canGive: this.canGive })
  }

  private fields() {
    const counted = { type: 'textarea', hasCounter: true, isRequired: true } as const
    // There is no value before the first answer, hence the empty default. A failed check shows its
    // own line with `load` to repeat it, since giving stays closed until it succeeds.
    const { value: { refusal } = {}, error, load } = this.limit
    return html`
      ${this.impactChoice()} ${this.reachChoice()}
      ${
        this.hasReach
          ? this.badge.show(badgeRow, {
              loading: oneRow,
              empty: { title: t('No badge for this reach') },
            })
          : nothing
      }
      <h2 class="mt-2">${t('For whom?')}</h2>
      ${colleagueField({
        find: searchColleagues,
        refuse: this.hasReach ? undefined : this.tellWhatIsMissing,
        ...this.form.bind('colleague'),
      })}
      ${faultText(refusal && t(refusal))} ${failedLine({ error, load }, t("The department's limit could not be checked"))}
      ${field({ label: t('Comment'), maxLength: longestComment, ...counted, ...this.form.bind('comment') })}
      ${field({
        label: t('Certificate description'),
        maxLength: longestDescription,
        ...counted,
        ...this.form.bind('description'),
      })}
      ${this.files.show()} ${approvalProcess(this.details)}`
  }

  private impactChoice() {
    // Looked up again among the fetched impacts, because the form keeps only the id and the
    // explanation below needs the label and description.
    const chosen = this.impacts.value?.find(({ value }) => isSameId(value, this.form.values.impactId))
    return this.impacts.show(
      choices => html`
        ${radios({
          label: t('Business impact'),
          choices,
          ...this.form.bind('impactId'),
        })}
        ${
          chosen?.isApplicable && chosen.shortDescription
            ? html`<p class="box small">${chosen.label} : ${chosen.shortDescription}</p>`
            : nothing
        }`,
      { empty: { title: t('No business impacts are set up') } },
    )
  }

  /**
   * Hidden until an impact is chosen. A reach without a label is shown by its value, so that its
   * radio button is not left blank.
   */
  private reachChoice() {
    if (!this.form.values.impactId) return nothing
    return this.reaches.show(
      reaches =>
        radios({
          label: t('Reach of impact'),
          isInline: true,
          choices: reaches.map(({ value, label }) => ({ value, label: label || String(value) })),
          ...this.form.bind('reachId'),
        }),
      { loading: oneRow, empty: { title: t('This impact has no reach to choose') } },
    )
  }
}
