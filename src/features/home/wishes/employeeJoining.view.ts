/*
 * Shows colleagues who have just joined as a strip of buttons, where a tap starts a wish for a new
 * joinee. The people are fetched for today, and the section stays away if there are none.
 */
import { today } from '#base/days'
import { inOneLine } from '#base/lines'
import { html, nothing, t, View } from '#frame/view'
import { avatar, faceOf } from '#ui/person'
import { section } from '#ui/section'
import { coming, Fetched } from '#ui/states'
import { sendBestWishes } from './sendBestWishes'
import { getNewJoinees } from './wishes.server'

/** Colleagues who have just joined. */
export default class EmployeeJoining extends View {
  /**
   * Nameless people are dropped here already, so an answer with only such people counts as empty.
   */
  private joined = new Fetched(this, async () =>
    (await getNewJoinees(today())).newJoinees.filter(({ empName }) => empName),
  )

  override render() {
    const { value: people, error, isLoading } = this.joined
    // An error keeps the section, so that show can tell of it. Arrows need more than three people.
    if (!people?.length && !error) return isLoading ? coming : nothing
    return section(
      { title: t('New colleagues'), hasArrows: !!people && people.length > 3 },
      this.joined.show(
        people => html`<div class="strip cards_h">
          ${people.map(
            ({ empCode, empName, email, employeePhoto, designation, department }) => html`<button
              class="item border-0 text-start"
              @click=${() => sendBestWishes({ code: empCode, name: empName, email }, 'New Joinee')}
            >
              ${avatar(empName, faceOf(empCode, employeePhoto))}
              <span><b>${empName}</b><small>${inOneLine(designation, department)}</small></span>
            </button>`,
          )}
        </div>`,
      ),
    )
  }
}
