/*
 * Fetches the questions for the sheet and hands each, together with the sheet, to its own
 * `pmsv3GEProgressPathsItemView`, where the answer is held and saved; without questions a notice
 * takes their place.
 */
import { view } from '#frame/slot'
import { html, t, View } from '#frame/view'
import { Fetched } from '#ui/states'
import type { OpenSheet } from '../../openSheet'
import { getProgressPathData, noDataForUser } from './development.server'

/** The tab of an evaluation with the questions on a promotion. */
export default class ProgressPaths extends View<{ sheet: OpenSheet }> {
  private paths = new Fetched(this, () => getProgressPathData(this.options.sheet))

  override render() {
    const { sheet } = this.options
    return this.paths.show(
      paths =>
        html`<div class="stack">${paths.map(path => view('pmsv3GEProgressPathsItemView', { sheet, path }))}</div>`,
      { empty: { title: t(noDataForUser) } },
    )
  }
}
