/*
 * Lets the user pick gems, a time frame and roles as chips, and answers with the picks when it
 * closes. The options bring the filters in force, and taps are kept apart from them until Apply
 * hands over both as one. Gems and roles load on their own, so one can fail and show its line
 * while the rest can still be used.
 */
import '../rewards.css'
import { html, nothing, state, t, View } from '#frame/view'
import { getAttributeTypes, getAttributeUnits, typeWithCode } from '#server/attributes'
import { section } from '#ui/section'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import { getRNRCustomAwardGiverDetails } from '../rewards.server'
import { type GemChoices, noChoices } from './gemFilters'

interface Chip {
  id: string
  name: string
}

/**
 * The keys are months. `Object.entries` turns them into strings, in rising order, which fits the
 * ids of the other chips.
 */
const rnrTimeFrame = { 3: 'Last 3 months', 6: 'Last 6 months', 12: 'Last 1 Year' }

async function getGems(): Promise<Chip[]> {
  const { badgeList } = await getRNRCustomAwardGiverDetails()
  return badgeList.map(({ badgeId, badgeName }) => ({ id: badgeId, name: badgeName }))
}

async function getRoles(): Promise<Chip[]> {
  const type = typeWithCode(await getAttributeTypes(), 'designation', 'employeesubgroup-designation')
  // Without a type for designations no units are asked for, and the row of roles is left out.
  const units = type ? await getAttributeUnits(type.attributeTypeId) : []
  return units.map(unit => ({ id: unit.attributeTypeUnitID, name: unit.attributeTypeUnitDescription }))
}

const chip = (name: string, isOn: boolean, onClick: () => void) =>
  html`<button class="chip ${isOn ? 'active' : ''}" type="button" aria-pressed=${isOn} @click=${onClick}>${name}</button>`

/** Narrows the user's gems to kinds, roles and a time frame. */
export default class RnrGemFilterPopup extends View<GemChoices, GemChoices> {
  @state() private changes: Partial<GemChoices> = {}
  private gems = new Fetched(this, getGems)
  private roles = new Fetched(this, getRoles)

  private get choices() {
    // Changes win over the options kind by kind. An emptied kind is an empty list, not a missing
    // one, and so overrides what was chosen before.
    return { ...this.options, ...this.changes }
  }

  override render() {
    const timeFrames = Object.entries(rnrTimeFrame).map(([id, name]) => ({ id, name: t(name) }))
    return sheet(this, {
      title: t('Filters'),
      body: html`
        ${this.kind(t('Gems'), 'badgeIds', this.gems)} ${failedLine(this.gems, t('The gems did not load'))}
        ${this.kind(t('Time frame'), 'timeStampIds', { value: timeFrames })}
        ${this.kind(t('Roles'), 'roleIds', this.roles)} ${failedLine(this.roles, t('The roles did not load'))}`,
      foot: html`<div class="d-flex gap-2">
        <button class="btn btn-light flex-fill" @click=${() => this.close(noChoices)}>${t('Clear all')}</button>
        <button class="btn btn-primary flex-fill" @click=${() => this.close(this.choices)}>${t('Apply')}</button>
      </div>`,
    })
  }

  /** While its chips are on their way, the row keeps its place. */
  private kind(
    title: string,
    kind: keyof GemChoices,
    { value: chips = [], isLoading }: { value?: Chip[]; isLoading?: boolean },
  ) {
    // No chips after loading means nothing to choose, or a failure that has its own line.
    if (!chips.length && !isLoading) return nothing
    const chosen = this.choices[kind]
    const choose = (ids: string[]) => {
      this.changes = { ...this.changes, [kind]: ids }
    }
    const toggle = (id: string) => {
      // A second tap takes a chip back. Time frames exclude one another: with '3' chosen, a tap on
      // '6' gives ['6'], while gems add up to a longer list.
      if (chosen.includes(id)) choose(chosen.filter(other => other !== id))
      else choose(kind === 'timeStampIds' ? [id] : [...chosen, id])
    }
    return section(
      { title },
      html`<div class="rnr-chips">
        ${chip(t('All'), !chosen.length, () => choose([]))}
        ${chips.map(({ id, name }) => name && chip(name, chosen.includes(id), () => toggle(id)))}
      </div>`,
    )
  }
}
