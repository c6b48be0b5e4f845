/*
 * Shows a sheet with two sides, one on what donation is and one with common questions, and a
 * single flag tells which is up. The button at the foot turns to the questions, and the sheet's
 * way back runs the same method to return. Both sides are built from plain tables of heading and
 * text.
 */
import { keyed } from 'lit/directives/keyed.js'
import { html, state, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'

/**
 * The headings are the keys, shown in the order written here. Headings and texts both go through
 * `t`, so a changed wording also changes what is looked up for translation.
 */
const about = {
  'A gift after life':
    'Many people wait for an organ that would save their life. A pledge says that you wish to give yours after your death.',
  'What you can give':
    'You can pledge single organs and tissues, or your whole body for medical teaching and research.',
  'Tell your family':
    'Your family is asked for its consent when the time comes. It helps them to have heard your wish from you.',
}

const questions = {
  'Am I too old to pledge?': 'No. Doctors decide at the time which organs and tissues can be used.',
  'Can I pledge if I have an illness?': 'Yes. Few illnesses rule out every kind of donation.',
  'Does a pledge change my medical care?': 'No. Donation is considered only after death has been certified.',
  'Does my family have to pay?':
    'No. The family bears no cost of the donation, and receives no payment for it.',
  'Can I add organs later?': 'Yes. Open your pledge and choose "Add organs".',
  'Can I take my pledge back?':
    'Not in this app. If you change your mind, tell your family: it is asked for its consent.',
}

const paragraphs = (texts: Record<string, string>) =>
  Object.entries(texts).map(([heading, text]) => html`<h2 class="mb-1">${t(heading)}</h2><p>${t(text)}</p>`)

export default class AboutDonation extends View {
  @state() private showFQASection = false

  private turn = async () => {
    this.showFQASection = !this.showFQASection
    // The other side must be on the page before the focus is moved.
    await this.updateComplete
    // The button that was tapped is gone.
    this.focus()
  }

  override render() {
    // Only the questions have `onBack`, and only the first side has a foot.
    const side = this.showFQASection
      ? { title: t("Organ Donation FAQ's"), body: paragraphs(questions), onBack: this.turn }
      : {
          title: t('Learn About Donation'),
          body: paragraphs(about),
          foot: html`<button class="btn btn-primary w-100" @click=${this.turn}>${t('Common questions')}</button>`,
        }
    // Each side begins at its top.
    return keyed(this.showFQASection, sheet(this, side))
  }
}
