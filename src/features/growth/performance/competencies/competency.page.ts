/*
 * Keeps the fetched competencies of the signed-in user and leaves the drawing, with its empty
 * state, to myCompetencies.
 */
import { html, View } from '#frame/view'
import { Fetched } from '#ui/states'
import { myCompetencies, pmsGetMyCompetencies } from './myCompetencies'

/** The user's own competencies. */
export default class CompetencyPage extends View {
  private clusters = new Fetched(this, pmsGetMyCompetencies)

  override render() {
    return html`<main class="app-main">${myCompetencies(this.clusters)}</main>`
  }
}
