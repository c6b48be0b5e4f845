/*
 * Shows the company's tweets as cards that load page by page. The list calls fetch for each page;
 * the first sets the moment and the later ones send it again.
 */
import { now } from '#base/clock'
import { inOneLine } from '#base/lines'
import { session } from '#base/vars'
import { openInApp, openOutside } from '#device/browser'
import { html, nothing, t, View } from '#frame/view'
import { dayName } from '#ui/dayName'
import { Paged } from '#ui/paged'
import { avatar } from '#ui/person'
import { type Tweet, tweetPageSize, tweets } from './tweets.server'

const playTweetVideo = (link: string) => (session.device.iOS ? openInApp(link) : openOutside(link))

/** The company's tweets; all pages are of the moment at which the first one was asked for. */
export default class TwitterNotifications extends View {
  /**
   * Replaced whenever page 1 is fetched, so a reload also shows what was posted since.
   */
  private moment = new Date(now())

  private list = new Paged(this, page => this.fetch(page), { size: tweetPageSize, first: 1 })

  private async fetch(page: number) {
    // If each page had its own moment, one new tweet would push the tenth to place eleven, and
    // page 2 would show it again.
    if (page === 1) this.moment = new Date(now())
    return (await tweets(page, this.moment)).Table1
  }

  override render() {
    return html`
      <main class="app-main">
        ${this.list.show(tweet, {
          className: 'stack',
          empty: {
            icon: html`<i class="bi bi-megaphone"></i>`,
            title: t('No tweets yet'),
            text: t('What the company posts appears here.'),
          },
        })}
      </main>`
  }
}

/**
 * Read only when the list draws, after the module has run, so it may stand below the class that
 * uses it. An empty handle stays empty instead of leaving a lone @.
 */
const tweet = ({
  AuthorName,
  AuthorHandle,
  AuthorImage,
  CreatedDate,
  TweetText,
  ImageUrl,
  videoLink,
}: Tweet) => html`
  <article class="card">
    <div class="item pb-0">
      ${avatar(AuthorName, AuthorImage)}
      <span><b>${AuthorName}</b><small>${inOneLine(AuthorHandle && `@${AuthorHandle}`, dayName(CreatedDate))}</small></span>
    </div>
    <div class="card-body rich-text">
      ${TweetText}
      ${ImageUrl ? html`<img class="rounded mt-2" src=${ImageUrl} alt="" loading="lazy" />` : nothing}
      ${
        videoLink
          ? html`<button class="btn btn-light w-100 mt-3" @click=${() => playTweetVideo(videoLink)}>
              <i class="bi bi-play-fill"></i>${t('Play video')}
            </button>`
          : nothing
      }
    </div>
  </article>`
