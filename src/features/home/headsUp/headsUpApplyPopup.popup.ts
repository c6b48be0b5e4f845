/*
 * Lets the user pick a reason and some colleagues and sends them a notice. The form holds the
 * chosen reason code and people, while reasons and team come from the server; the search filters
 * the team on the device. Submitting runs the form's checks, then apply, which closes the popup
 * with true once the notice is saved. Whoever opened it can tell by that value whether to load
 * again.
 */
import { holding } from '#base/plainText'
import { sendGoogleAnalytics } from '#device/analytics'
import { toastAlert } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { radios } from '#ui/choices'
import { chosenPerson } from '#ui/chosenPerson'
import { Form } from '#ui/form'
import { type FoundPerson, PersonSearch } from '#ui/personSearch'
import { sheet } from '#ui/sheet'
import { Fetched, nothingToChoose } from '#ui/states'
import { applyHeadsUp, getHeadsUpReason, getMyTeam, type HeadsUpReason } from './headsUp.server'

/**
 * With 20 chosen the search is no longer drawn, so no further person can be added; removing one
 * brings it back.
 */
const mostPeople = 20

/** Lets the user tell up to 20 colleagues something at once. */
export default class HeadsUpApply extends View<object, true> {
  /**
   * The check looks at the reason getter and not at the form's value: that value is empty until
   * the user taps a choice, though a reason already stands selected. False means there is nothing
   * to complain about.
   */
  private form = new Form(this, { reason: '', chosen: [] as FoundPerson[] }, ({ chosen }) => ({
    reason: !this.reason && 'Please choose a reason.',
    chosen: !chosen.length && 'Please choose a colleague.',
  }))

  private reasons = new Fetched(this, getHeadsUpReason)

  private search = new PersonSearch(
    this,
    async text => {
      // Name and code are searched as one text, so "desai" and "E1002" both find Rahul Desai
      // E1002.
      const isFound = holding(text)
      return (await getMyTeam())
        .map(({ employeeName, employeeCode }) => ({ name: employeeName, code: employeeCode }))
        .filter(({ name, code }) => isFound(`${name} ${code}`))
    },
    person => this.choose(person),
  )

  /** The last one, unless the user has chosen another. */
  private get reason(): HeadsUpReason | undefined {
    const reasons = this.reasons.value ?? []
    // With the reasons LATE and EARLY and an empty form value, nothing matches and EARLY, the
    // last, is taken. Before the reasons have come the list is empty and the result undefined,
    // which the form's check reports.
    return reasons.find(({ code }) => code === this.form.values.reason) ?? reasons.at(-1)
  }

  private choose(person: FoundPerson) {
    const { chosen } = this.form.values
    // Compared by code, since two colleagues may share a name and a new search makes new objects
    // for the same person.
    if (chosen.some(({ code }) => code === person.code))
      return toastAlert(t('Duplicate employees not allowed.'))
    this.form.set({ chosen: [...chosen, person] })
  }

  private async apply() {
    // The reason is taken as present here because the form's check asks for one.
    const { isSaved } = await this.form.send(({ chosen }) => applyHeadsUp(this.reason!, chosen))
    if (!isSaved) {
      sendGoogleAnalytics(
        'HeadsUp',
        'HeadsUP apply Fail',
        'HeadsUp - error while applying in success method ',
      )
      // Returning before close keeps the popup and its choices for another try.
      return toastAlert(t('Unable to give headsUp, please try again.'))
    }
    sendGoogleAnalytics('HeadsUp', 'HeadsUP apply success', 'HeadsUp Applied successfully ')
    toastAlert(t('Notification send to selected people successfully.'))
    this.close(true)
  }

  override render() {
    // Taken once for the whole drawing: the remove buttons filter this same array by identity, so
    // each takes out exactly the person it stands beside.
    const { chosen } = this.form.values
    return sheet(this, {
      title: t('Tell colleagues'),
      body: html`
        ${this.reasons.show(
          reasons =>
            radios({
              label: t('Reason'),
              choices: reasons.map(({ code, description }) => ({ value: code, label: description })),
              ...this.form.bind('reason', { shown: this.reason?.code }),
            }),
          { empty: nothingToChoose(t('No reasons to choose from')) },
        )}
        <h2>${t('People in your team')}</h2>
        ${chosen.map(person =>
          chosenPerson(person, () => this.form.set({ chosen: chosen.filter(other => other !== person) })),
        )}
        ${chosen.length < mostPeople ? this.search.show(undefined, this.form.mark('chosen')) : nothing}`,
      foot: html`<button class="btn btn-primary w-100">${t('Send')}</button>`,
      onSubmit: () => this.apply(),
    })
  }
}
