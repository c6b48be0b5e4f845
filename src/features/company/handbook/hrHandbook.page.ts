import { holding } from '#base/plainText'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { dayName } from '#ui/dayName'
import { icon } from '#ui/icon'
import { searchBox } from '#ui/searchBox'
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

interface Entry {
  title: string
  detail?: string
  /** What a search looks at besides. */
  words?: string
  read: () => Promise<Article>
}

interface Tab {
  label: string
  icon: unknown
  empty: string
  list: () => Promise<Entry[]>
}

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

/** The company's policies, news and answers to frequent questions. */
export default class HrHandbook extends View {
  readonly headerTitle = sessionVars.hrHandBook?.screenDescription
  @state() private tab: TabName = 'hrPolicy'
  @state() private text = ''

  /** They stay at hand on every tab, for the search. */
  private policies = new Fetched<Entry[]>(this, tabs.hrPolicy.list)
  private others = new Fetched<Entry[]>(this, async () =>
    this.tab === 'hrPolicy' ? [] : tabs[this.tab].list(),
  )

  override init() {
    trackView('Hr_handbook_Page')
  }

  private changeTab(tab: TabName) {
    this.text = ''
    if (tab === this.tab) return
    this.tab = tab
    if (tab === 'hrPolicy') this.policies.load()
    else this.others.loadAnew()
  }

  override render() {
    const { tab, policies, others } = this
    const wanted = this.text.trim()
    const isFound = holding(wanted)
    const foundIn = ({ value = [] }: Fetched<Entry[]>) =>
      value.filter(({ title, detail, words }) => isFound([title, detail, words].join('\n')))
    const own = tab === 'hrPolicy' ? policies : others
    // A search looks into the policies from every tab.
    const shown = new Set(wanted ? [own, policies] : [own])
    const isEmpty = [...shown].every(list => list.value && !foundIn(list).length)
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
          choices: Object.entries(tabs).map(([name, { label }]) => ({
            value: name as TabName,
            label: t(label),
          })),
          onChange: name => this.changeTab(name),
        })}
        ${[...shown].map(list =>
          list.show(() => this.rows(foundIn(list), tabs[list === policies ? 'hrPolicy' : tab].icon)),
        )}
        ${
          isEmpty
            ? emptyState({
                icon: html`${tabs[tab].icon}`,
                title: t(wanted && own !== policies ? 'Nothing found' : tabs[tab].empty),
              })
            : nothing
        }
      </main>`
  }

  private rows = (entries: Entry[], icon: unknown) =>
    entries.length
      ? html`<div class="list-group mb-2">${entries.map(entry => this.row(entry, icon))}</div>`
      : html``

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
