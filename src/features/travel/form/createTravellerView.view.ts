/*
 * Draws the form step in which the user says who travels and which advances are wanted, and stores
 * the answers in the request. What is drawn is worked out from the request and the configuration
 * on each pass, by travellerSection and advanceSections. A change of type or of colleague first
 * clears the old particulars, so that one person's data can't stay under another's name. A
 * colleague is looked up on the server before the pick is stored.
 */
import { askToStartAnew } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { select } from '#ui/choices'
import { facts } from '#ui/facts'
import { warn } from '../notice'
import { linesOf } from './boxes'
import { validateTravellerData } from './checks'
import { getTravellerDetails, type Suggestion } from './form.server'
import { advanceSections, travellerSection } from './request'
import { TravelStep } from './step'

/** Who travels, and with what advance. */
export default class TravellerStep extends TravelStep {
  protected faults = validateTravellerData

  /** The particulars go; what else was entered stays. */
  private forgetTraveller() {
    const { request, configuration } = this
    // A particular is told by its key being in configuration.self, whatever its value there. The
    // colleague has to go with them, because bodyOf sends its id as TravellerCode whatever the
    // traveller type is.
    const others = Object.entries(request.traveller).filter(([key]) => !(key in configuration.self))
    this.set(request, { colleague: undefined, traveller: Object.fromEntries(others) })
  }

  private changeType = async (travellerType: string) => {
    const { request, configuration } = this
    const isTyped = ([key, value]: [string, unknown]) => value && key in configuration.self
    const isOutsider = request.travellerType === '2'
    // The question is asked only when an outsider's particulars would be lost, as those were typed
    // by hand. If the user declines, the request is unchanged and the step is drawn again from it,
    // still with the old type.
    if (isOutsider && Object.entries(request.traveller).some(isTyped) && !(await askToStartAnew()))
      return this.requestUpdate()
    this.forgetTraveller()
    this.set(this.request, { travellerType })
  }

  /** A colleague counts as picked only once the particulars are here. */
  private fetchEmpInfoAndFill = async (colleague?: Suggestion) => {
    // Clearing comes before the fetch: while that runs, and if it finds nothing, no colleague is
    // stored. An emptied search stops right after it, without a warning.
    this.forgetTraveller()
    if (!colleague) return
    // An id of '0' counts as none and causes no call. getTravellerDetails gives undefined when
    // every particular is blank, so that case ends in the same warning.
    const hasId = colleague.value && colleague.value !== '0'
    const particulars = hasId && (await getTravellerDetails(colleague.value))
    if (particulars)
      this.set(this.request, { colleague, traveller: { ...this.request.traveller, ...particulars } })
    else warn('Unable to fetch data, please try again.')
  }

  private advances() {
    const { request, configuration } = this
    // Every advance but the last can be removed: of three, the first two get the button, and a
    // single one gets none. toSpliced copies the list instead of changing the one in the request.
    const { advances } = request
    if (!configuration.advance.length) return nothing
    return html`
      ${advanceSections(request, configuration).map((section, index) =>
        this.card(
          advances.length > 1 ? `${t('Advance')} ${index + 1}` : t('Advance'),
          this.fields(section),
          index < advances.length - 1
            ? () => this.set(request, { advances: advances.toSpliced(index, 1) })
            : undefined,
        ),
      )}
      ${this.addButton(t('Add an advance'), () => this.set(request, { advances: [...advances, {}] }))}`
  }

  /** What the company knows already is only read. */
  private particulars() {
    const traveller = travellerSection(this.request, this.configuration)
    const open = traveller.fields.filter(({ isLocked }) => !isLocked)
    const known = linesOf({ ...traveller, fields: traveller.fields.filter(({ isLocked }) => isLocked) })
    return html`
      ${known.length ? html`<div class="card card-body">${facts(known, { isInPairs: true })}</div>` : nothing}
      ${this.fields({ ...traveller, fields: open })}`
  }

  protected content() {
    const { request } = this
    // Of oneself there is nothing to enter but the advance.
    const isSelf = request.travellerType === '0'
    return html`
      ${select({
        id: 'travellerType',
        label: t('Traveller Type'),
        value: request.travellerType,
        choices: [
          { value: '0', label: t('Self') },
          { value: '1', label: t('Another employee') },
          { value: '2', label: t('Not an employee') },
        ],
        onChange: this.changeType,
      })}
      ${
        request.travellerType === '1'
          ? this.search('colleague', {
              label: t('Employee'),
              value: request.colleague,
              isRequired: true,
              choices: this.suggested({ RequestFor: 'EMPLOYEE' }),
              onChange: this.fetchEmpInfoAndFill,
            })
          : nothing
      }
      ${isSelf ? [this.advances(), this.particulars()] : [this.particulars(), this.advances()]}`
  }
}
