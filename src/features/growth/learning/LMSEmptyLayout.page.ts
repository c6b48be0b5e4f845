/*
 * Serves several addresses with one and the same empty page, on which only the header title
 * differs.
 */
import { textMessages } from '#base/texts'
import { html, t, View } from '#frame/view'
import { emptyState } from '#ui/states'

const { messages } = textMessages

/** The addresses that have nothing to show, with their titles. */
const titles: Record<string, string> = {
  '#LMSAudioActivityLayout': messages.audio,
  '#LMSLessonActivityLayout': messages.lessons,
  '#LMSSurveyActivityLayout': messages.survey,
  '#LMSUrlActivityLayout': messages.urls,
  '#LMSScormPlayerLayout': messages.scormPlayer,
  '#LMSTakePhotographs': messages.photos,
  '#LMSTrophies': messages.trophies,
  '#LMSLeaderboard': messages.leaderboard,
}

export default class LMSEmptyLayout extends View {
  /**
   * Looked up by the hash once, when the page is made, so a later change of the hash doesn't alter
   * the title.
   */
  readonly headerTitle = t(titles[location.hash] ?? '')

  override render() {
    return html`<main class="app-main">${emptyState({ title: t('There is nothing here yet') })}</main>`
  }
}
