/*
 * Shows the handbook as three tabs with one search box above them. Each tab turns its server rows
 * into the same kind of entry, so that listing, searching and opening need no knowledge of the
 * source. Without a search text the open tab's list is drawn; with one, the matches of all lists
 * are drawn in sections. An entry carries a function that reads its article, which is handed to
 * the popup when the entry is tapped.
 */
import { holding } from '#base/plainText'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { showPopup } from '#frame/popups'
import { html, state, type TemplateResult, t, View } from '#frame/view'
import { dayName } from '#ui/dayName'
import { icon } from '#ui/icon'
import { searchBox } from '#ui/searchBox'
import { section } from '#ui/section'
import { emptyState, Fetched } from '#ui/states'
import { chips } from '#ui/tabs'
import {
  getFAQDetailById,
  getFaqs,
  getHrPolicyDetail,
  getHrPolicyList,
  getNewsAndArticles,
} from './handbook.server'
import type { Article } from './handbookArticle.popup'

/**
 * The common form of a policy, a question and a piece of news. `title` may be empty; the row then
 * puts a word in its place.
 */
interface Entry {
  title: string
  detail?: string
  /** What a search looks at besides. */
  words?: string
  read: () => Promise<Article>
}

interface Tab {
  label: string
  icon: TemplateResult
  empty: string
  list: () => Promise<Entry[]>
}

/**
 * `satisfies` checks each tab but keeps the exact keys, from which `TabName` is derived. The order
 * here is that of the chips and of the search sections.
 */
const tabs = {
  hrPolicy: {
    label: 'Policies',
    icon: icon('journal-text'),
    empty: 'No policies found',
    list: async () =>
      (await getHrPolicyList()).map(
        ({ hrPolicyDetlsId, hrPolicyName, hrSubpolicyName, policyDescriptionOne }) => ({
          title: hrPolicyName,
          detail: policyDescriptionOne || hrSubpolicyName,
          words: hrSubpolicyName,
          // The list has no full text, so the details are asked for only when the policy is
          // opened.
          async read() {
            const { policyDescription, relatedDocName } = await getHrPolicyDetail(hrPolicyDetlsId)
            return { text: policyDescription, document: relatedDocName }
          },
        }),
      ),
  },
  news: {
    label: 'News',
    icon: icon('newspaper'),
    empty: 'No news yet',
    list: async () =>
      (await getNewsAndArticles()).map(({ newsTitle, newsDate, newsDescription, relatedDocName }) => ({
        title: newsTitle,
        detail: dayName(newsDate),
        // The list already brought the whole article, so this sends no request, but it stays a
        // promise to fit `Entry`.
        read: async () => ({ text: newsDescription, document: relatedDocName }),
      })),
  },
  faq: {
    label: 'Questions',
    icon: icon('question-circle'),
    empty: 'No questions yet',
    list: async () =>
      (await getFaqs()).map(({ faqID, faqName }) => ({
        title: faqName,
        async read() {
          // There may be no answer row. All three fields are then undefined, and the popup says
          // that nothing has been written.
          const answer = await getFAQDetailById(faqID)
          return {
            heading: answer?.faqSubName,
            text: answer?.faqDescription,
            document: answer?.relatedDocName,
          }
        },
      })),
  },
} satisfies Record<string, Tab>

type TabName = keyof typeof tabs
/**
 * `Object.keys` gives plain strings, hence the cast. It holds because `tabs` is a constant with no
 * other keys.
 */
const names = Object.keys(tabs) as TabName[]

/** The company's policies, news and answers to frequent questions. */
export default class HrHandbook extends View {
  readonly headerTitle = sessionVars.hrHandBook?.screenDescription
  @state() private tab: TabName = 'hrPolicy'
  @state() private text = ''

  /**
   * One list for each tab lives as long as the page, so a search can use what other tabs have
   * loaded.
   */
  private lists = Object.fromEntries(
    names.map(name => [name, new Fetched<Entry[]>(this, tabs[name].list)]),
  ) as Record<TabName, Fetched<Entry[]>>

  override init() {
    trackView('Hr_handbook_Page')
  }

  /**
   * The search text goes even when the open tab is tapped again, which makes that tap a way out of
   * a search. Only a real change loads a list.
   */
  private changeTab(tab: TabName) {
    this.text = ''
    if (tab === this.tab) return
    this.tab = tab
    this.lists[tab].load()
  }

  /** A search looks under every tab, and into the open one first. */
  private results(wanted: string) {
    const isFound = holding(wanted)
    // The set drops the second mention of the open tab: with `news` open the order is news,
    // hrPolicy, faq.
    const parts = [...new Set([this.tab, ...names])].flatMap(name => {
      const list = this.lists[name]
      const found = list.value?.filter(({ title, detail, words }) =>
        isFound([title, detail, words].join('\n')),
      )
      // Only a loaded list without matches is left out. One that has no value yet gives undefined
      // here and goes on to `show`, so "Nothing found" can't appear while a list is still missing.
      if (found?.length === 0) return []
      return list.show(() => section({ title: t(tabs[name].label) }, this.rows(name, found!)))
    })
    return parts.length ? parts : emptyState({ icon: icon('search'), title: t('Nothing found') })
  }

  override render() {
    const { tab } = this
    // Blanks alone count as no search, while the box keeps the text exactly as typed.
    const wanted = this.text.trim()
    return html`
      <main class="app-main">
        ${searchBox({
          label: t('Search'),
          text: this.text,
          onInput: text => {
            this.text = text
          },
        })}
        ${chips({
          label: t('Kind'),
          value: tab,
          choices: names.map(name => ({ value: name, label: t(tabs[name].label) })),
          onChange: name => this.changeTab(name),
        })}
        ${
          wanted
            ? this.results(wanted)
            : this.lists[tab].show(all => this.rows(tab, all), {
                empty: { icon: tabs[tab].icon, title: t(tabs[tab].empty) },
              })
        }
      </main>`
  }

  private rows = (name: TabName, entries: Entry[]) =>
    html`<div class="list-group mb-2">${entries.map(entry => this.row(entry, tabs[name].icon))}</div>`

  /**
   * The popup gets the same title as the row, "Untitled" included.
   */
  private row({ title: own, detail, read }: Entry, icon: unknown) {
    const title = own || t('Untitled')
    return html`
      <button
        class="list-group-item list-group-item-action"
        @click=${() => showPopup('handbookArticle', { title, read })}
      >
        <span class="icon">${icon}</span>
        <span><b>${title}</b><small>${detail}</small></span>
        <i class="bi bi-chevron-right"></i>
      </button>`
  }
}
