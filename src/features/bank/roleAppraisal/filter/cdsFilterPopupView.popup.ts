/*
 * Lets the user narrow a list of roles by employee group, sub-group, role category and status. The
 * choices come in steps: the first fetch gives groups and statuses, a chosen group brings its
 * sub-groups and categories, and a chosen sub-group brings its own categories. The form holds the
 * choice until Apply closes the popup with it; a reset reaches the opener right away.
 */
import { html, nothing, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import { button, buttonRow, submitButton } from '../../staffButtons'
import { type FilterOptions, getAllCDSFilter } from './filter.server'
import { type FilterSource, filterCount, noRoleFilter, type SelectedFilter } from './selectedFilter'
import { statusTicks } from './statusTicks'

interface Options {
  from: FilterSource
  selectedFilter: SelectedFilter
  /** A reset takes effect at once, while the popup stays. */
  onReset: () => void
}

/** Narrows a list of the team's roles. Gives the filter that is to apply. */
export default class CdsFilterPopup extends View<Options, SelectedFilter> {
  private form = new Form(this, noRoleFilter, undefined, { isSearch: true })
  private lists = new Fetched(this, () => getAllCDSFilter())
  private ofGroup = new Following(
    this,
    () => this.form.values.empGrpID,
    group => getAllCDSFilter(group),
  )
  /**
   * Follows the sub-group alone, but asks with the group as well. A change of group empties the
   * sub-group, so the two belong together.
   */
  private ofSubGroup = new Following(
    this,
    () => this.form.values.empSubGrpID,
    subGroup => getAllCDSFilter(this.form.values.empGrpID, subGroup),
  )

  /**
   * The form is made with the empty filter, so that a reset goes back to that and not to the
   * filter which the popup was opened with.
   */
  override init() {
    this.form.set(this.options.selectedFilter)
  }

  private reset = () => {
    this.form.reset()
    this.options.onReset()
  }

  private fields(lists: FilterOptions) {
    const { form, ofGroup, ofSubGroup } = this
    const empty = t('All')
    // A group may have categories without having sub-groups.
    const ofChosen = form.values.empSubGrpID ? ofSubGroup.value : ofGroup.value
    // Also false while the sub-groups load. The category field still waits, as ofChosen has no
    // value then. Once loaded, it shows if a sub-group is chosen, if the group has none, or if the
    // group has categories of its own.
    const hasSubGroups = !!ofGroup.value?.employeeSubGroupList.length
    const statuses = this.options.from === 'cif' ? lists.cifStatusList : lists.roleStatusList
    // Each select empties those below it when it changes, since their values come from lists that
    // no longer apply.
    return html`
      ${select({
        label: t('Employee group'),
        empty,
        choices: lists.employeeGroupList,
        ...form.bind('empGrpID', () => form.set({ empSubGrpID: '', roleCategoryID: '' })),
      })}
      ${failedLine(ofGroup, t('The sub-groups did not load'))}
      ${
        ofGroup.value && hasSubGroups
          ? select({
              label: t('Employee sub-group'),
              empty,
              choices: ofGroup.value.employeeSubGroupList,
              ...form.bind('empSubGrpID', () => form.set({ roleCategoryID: '' })),
            })
          : nothing
      }
      ${failedLine(ofSubGroup, t('The role categories did not load'))}
      ${
        ofChosen && (form.values.empSubGrpID || !hasSubGroups || ofChosen.roleCategoryList.length)
          ? select({
              label: t('Role category'),
              empty,
              choices: ofChosen.roleCategoryList,
              ...form.bind('roleCategoryID'),
            })
          : nothing
      }
      ${statusTicks(statuses, form.values.statusSelectedList, statusSelectedList => form.set({ statusSelectedList }))}`
  }

  override render() {
    // Counts what is in the form now, so the title follows each change before it is applied.
    const count = filterCount(this.form.values)
    return sheet(this, {
      title: count ? `${t('Filters')} (${count})` : t('Filters'),
      body: this.lists.show(lists => this.fields(lists)),
      foot: buttonRow(button('Reset', this.reset), submitButton('Apply')),
      onSubmit: () => this.close(this.form.values),
    })
  }
}
