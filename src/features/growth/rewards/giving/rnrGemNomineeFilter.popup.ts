/*
 * Finds a gem's nominee by circle, branch, designation, cadre and the company's own criteria, and
 * closes with the person who is pressed. Choices gather in `chosen`, and the list of people
 * follows `applied`, so nothing is searched until Apply makes the two the same object. Applying
 * also hands the filter to the opener through `onApply`. The fields are built from the fetched
 * attribute types, and the people wait until those have loaded.
 */
import { dotted } from '#base/lines'
import { html, nothing, state, t, View } from '#frame/view'
import { type AttributeType, getAttributeTypes, typeWithCode } from '#server/attributes'
import { select } from '#ui/choices'
import { FollowingList } from '#ui/followingList'
import { avatar } from '#ui/person'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { rewardsPaging } from '../rewards.server'
import { type GemsNominee, searchGemsNominees } from './giving.server'
import { type NomineeFilter, nomineeFilterCount, nomineeQuery } from './nomineeFilter'
import { unitField } from './unitField'

interface Options {
  /** The ids of the company's own attribute types to filter by. */
  criteria: string[]
  /**
   * The filter applied earlier, from which the popup starts.
   */
  filter: NomineeFilter
  onApply: (filter: NomineeFilter) => void
}

const isCadre = ({ attributeTypeCode }: AttributeType) => /cadre/i.test(attributeTypeCode)

/** Finds the colleague for a gem by where they work. */
export default class RnrGemNomineeFilter extends View<Options, GemsNominee> {
  /**
   * The filter as the fields show it. It is replaced and not changed in place, because the Apply
   * button compares it with `applied` by identity.
   */
  @state() private chosen: NomineeFilter = {}
  @state() private applied: NomineeFilter = {}
  private types = new Fetched(this, getAttributeTypes)
  /**
   * Follows the applied filter. The query is built again for each page, and a type with an empty
   * unit is spelled out there as the ids of its units.
   */
  private nominees = new FollowingList(
    this,
    () => this.applied,
    async (filter, page) => searchGemsNominees(await nomineeQuery(filter), page),
    rewardsPaging,
  )

  /**
   * The filter is taken over before the view connects, so that the list does not start from an
   * empty one.
   */
  override connectedCallback() {
    this.chosen = this.applied = this.options.filter
    super.connectedCallback()
  }

  private apply(filter: NomineeFilter) {
    this.chosen = this.applied = filter
    this.options.onApply(filter)
  }

  override render() {
    // Counts what is applied, so the title does not change while the user is still choosing.
    const count = nomineeFilterCount(this.applied)
    return sheet(this, {
      title: count ? `${t('Filters')} (${count})` : t('Filters'),
      body: html`
        ${this.types.show(types => this.fields(types))}
        ${this.types.isLoading ? nothing : this.people()}`,
    })
  }

  /** They come after the fields, which would push them away from under the finger. */
  private people() {
    return this.nominees.show(
      nominee => html`<button
        class="list-group-item list-group-item-action px-0"
        type="button"
        @click=${() => this.close(nominee)}
      >
        ${avatar(nominee.name, nominee.photo)}
        <span
          ><b>${nominee.name}</b
          ><small>${dotted(nominee.code, nominee.designation, nominee.branchDescription)}</small></span
        >
      </button>`,
      { empty: { title: t('Nobody found'), text: t('Try fewer filters.') } },
    )
  }

  private fields(types: AttributeType[]) {
    // A type that the company lacks comes out as undefined, and `unit` then shows nothing for it.
    // The designation is looked up under two codes.
    const [circle, branch, designation] = [
      ['circle'],
      ['branch'],
      ['designation', 'employeesubgroup-designation'],
    ].map(codes => typeWithCode(types, ...codes))
    const cadres = types.filter(isCadre)
    // Looks for the key and not for its value, since a cadre without a scale is stored with an
    // empty string.
    const cadre = cadres.find(({ attributeTypeId }) => attributeTypeId in this.chosen)
    // Leaves out the types that have a field of their own below; otherwise two fields would set
    // the same key.
    const criteria = types.filter(
      type =>
        this.options.criteria.includes(type.attributeTypeId) &&
        ![circle, branch, designation, ...cadres].includes(type),
    )
    return html`
      <div class="row g-2">
        ${criteria.map(type => this.unit(type, type.attributeTypeDescription))} ${this.unit(circle, t('Circle'))}
        ${this.unit(branch, t('Branch'), true)} ${this.unit(designation, t('Designation'), true)}
        ${cadres.length ? this.cadreField(cadres, cadre) : nothing} ${this.unit(cadre, t('Scale'))}
      </div>
      <div class="d-flex gap-2 my-3">
        <button class="btn btn-light flex-fill" type="button" @click=${() => this.apply({})}>${t('Clear')}</button>
        <button
          class="btn btn-primary flex-fill"
          type="button"
          ?disabled=${this.chosen === this.applied}
          @click=${() => this.apply(this.chosen)}
        >
          ${t('Apply')}
        </button>
      </div>`
  }

  /**
   * Without a unitId the type leaves the filter; an empty one keeps it there, for any of its
   * units.
   */
  private choose({ attributeTypeId: id }: AttributeType, unitId?: string) {
    const { [id]: _, ...others } = this.chosen
    this.chosen = unitId === undefined ? others : { ...others, [id]: unitId }
  }

  private unit(type: AttributeType | undefined, label: string, isTyped = false) {
    if (!type) return nothing
    const { attributeTypeId } = type
    return unitField({
      attributeTypeId,
      label,
      isTyped,
      value: this.chosen[attributeTypeId],
      // Emptying a field drops its type, except for a cadre. With cadre 4 at scale 31, { 4: '31' }
      // becomes { 4: '' }, so the cadre stays chosen.
      onChange: unitId => this.choose(type, unitId || (isCadre(type) ? '' : undefined)),
    })
  }

  /** A cadre is an attribute type, and its units are the scales: without one, all of them count. */
  private cadreField(cadres: AttributeType[], chosen?: AttributeType) {
    const choose = (typeId: string) => {
      // The earlier cadre goes out together with its scale, which belongs to that cadre alone.
      // Changing from 4 to 5 turns { 2: '8', 4: '31' } into { 2: '8', 5: '' }; choosing the empty
      // entry leaves { 2: '8' }.
      const others = Object.entries(this.chosen).filter(([id]) => id !== chosen?.attributeTypeId)
      this.chosen = Object.fromEntries(typeId ? [...others, [typeId, '']] : others)
    }
    return html`<div class="col-6">
      ${select({
        id: 'cadreOptions',
        label: t('Cadre'),
        empty: t('Select'),
        value: chosen?.attributeTypeId,
        choices: cadres.map(type => ({ value: type.attributeTypeId, label: type.attributeTypeDescription })),
        onChange: choose,
      })}
    </div>`
  }
}
