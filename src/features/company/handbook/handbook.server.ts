import { microService } from '#server/servers'
import { onceALogin } from '#session/once'

const quiet = { quiet: true, timeout: 30_000 } as const

export interface HrPolicy {
  hrPolicyDetlsId: number
  hrPolicyName: string
  /** The name of its document. */
  hrSubpolicyName?: string
  policyDescriptionOne?: string
}

export const getHrPolicyList = async () =>
  (await microService.get<HrPolicy[] | null>('getHrPolicyList', undefined, quiet)).data ?? []

export interface HrPolicyDetail {
  /** Formatted text. */
  policyDescription: string
  /** The address of its document. */
  relatedDocName?: string
}

export const getHrPolicyDetail = onceALogin(
  async (Id: number) => (await microService.get<HrPolicyDetail>('getHrPolicyDetail', { Id }, quiet)).data,
)

export interface Faq {
  faqID: number
  faqName: string
}

export const getFaqs = async () =>
  (await microService.get<Faq[] | null>('getFaqs', { PageIndex: 1, PageSize: 40 }, quiet)).data ?? []

export interface FaqDetail {
  faqSubName?: string
  /** Formatted text. */
  faqDescription: string
  relatedDocName?: string
}

export const getFAQDetailById = onceALogin(
  async (Id: number) =>
    (await microService.get<{ faqList: FaqDetail[] }>('getFAQDetailById', { Id }, quiet)).data.faqList[0]!,
)

export interface NewsArticle {
  newsTitle: string
  newsDate: string
  /** Formatted text. */
  newsDescription: string
  relatedDocName?: string
}

export const getNewsAndArticles = async () =>
  (await microService.get<NewsArticle[] | null>('getNewsAndArticles', undefined, quiet)).data ?? []
