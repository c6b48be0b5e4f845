/*
 * Gives HR's pages of one award their shared base: the history, HR's settings, the rules for what
 * HR may do now, the head and the publish button. isOpenToHR asks whether the award can still
 * change, mayAct also wants both fetches done, and mayPublish looks at the nominations themselves.
 * Publishing goes through one handler, which either tells what is open, or confirms, publishes and
 * fetches the history again.
 */
import { textMessages } from '#base/texts'
import { confirm, tell } from '#frame/popups'
import { giveUp, lossUnder, unsentAt } from '#frame/unsent'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { Fetched, failedLine } from '#ui/states'
import { AwardPage } from '../awardInHand'
import { commentName, toastDone } from '../nomination/decide'
import { checkPublishPossible, isIn, nominationName, nominationsOf } from '../nominations'
import { awardHead, awardName } from '../rows'
import { getHRConfig, publishAward } from './hr.server'
import { historyOf } from './openHistory'

export const notYet = 'Finalize all employees to publish this award'

/** An award's nominations, with HR's way to publishing the winners. */
export abstract class HRAwardPage extends AwardPage {
  protected history = new Fetched(this, () => historyOf(this.award))
  protected rnrHRConfig = new Fetched(this, () => getHRConfig(this.award.badgeId))

  /** Only open awards come here in HR's view, so this holds until the history says otherwise. */
  protected get isOpenToHR() {
    return this.handed.view === 'hr' && !this.history.value?.isPublished
  }

  /** Without the award's configuration HR's actions are off. */
  protected get mayAct() {
    return this.isOpenToHR && !!this.history.value && !!this.rnrHRConfig.value
  }

  protected get mayPublish() {
    return checkPublishPossible(this.history.value?.nominee ?? [])
  }

  private publishNomineeHandler = async () => {
    // The history is there at this point because the subclasses draw the publish button only while
    // mayAct holds.
    const all = nominationsOf(this.award, this.history.value!.nominee)
    if (!this.mayPublish) {
      const open = all.filter(one => !isIn(one, 'Rejected') && !isIn(one, 'Finalized'))
      const names = open.map(nominationName).join(', ')
      // The second line falls away where nothing is open. With one nomination finalized, one
      // rejected and one approved, only the approved one is named.
      const message = [t(notYet), names && t('Still open: {names}', { names })].filter(Boolean).join('\n')
      return tell(message, textMessages.messageTitle.errorTitle)
    }
    const winners = all.filter(one => isIn(one, 'Finalized')).map(nominationName)
    // Once it is published, nobody can send a comment on one of its nominations.
    const commented = all.filter(one => unsentAt(commentName(one)))
    // Unsent comments go first: where there are any, the message is about the nominations they
    // belong to and not about the winners.
    const question = {
      title: t('Publish this award?'),
      message:
        lossUnder(commented.map(nominationName).join(', ')) ?? [awardName(this.award), ...winners].join('\n'),
      btnText: t('Publish'),
    }
    if (!(await confirm(question))) return
    toastDone(await publishAward(this.award.badgeId))
    // Only after the request succeeded; if publishing fails, the comments are still there to be
    // sent.
    giveUp(...commented.map(commentName))
    this.history.loadAnew()
  }

  protected publishButton() {
    // Not disabled while nominations are open, since a press then tells which ones.
    return html`<button class="btn w-100 ${this.mayPublish ? 'btn-primary' : 'btn-light'}" @click=${this.publishNomineeHandler}>
      ${t('Publish')}
    </button>`
  }

  protected head(links: TemplateResult | typeof nothing = nothing) {
    return html`<div class="stack mb-3">
      ${awardHead(this.award, links)}
      ${this.isOpenToHR ? failedLine(this.rnrHRConfig, t("HR's settings of this award did not load")) : nothing}
      ${this.history.value?.isPublished ? html`<p class="box"><i class="bi bi-check-circle"></i>${t('The winners are published.')}</p>` : nothing}
    </div>`
  }
}
