/*
 * Reads the handbook's policies, questions and news from the micro service and gives each row a
 * fixed shape. Policies and questions come as short lists whose details are read by id, while a
 * news row already carries its whole text.
 */
import { onceALogin } from '#base/once'
import { first, inside, list, record, text } from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'

/**
 * All reads here share this time limit.
 */
const inTime = { ...orNone, timeout: 30_000 } as const

const hrPolicy = record({
  hrPolicyDetlsId: text,
  hrPolicyName: text,
  /** The name of its document. */
  hrSubpolicyName: text,
  policyDescriptionOne: text,
})

export const getHrPolicyList = () => microService.get('getHrPolicyList', undefined, list(hrPolicy), inTime)

const hrPolicyDetail = record({
  /** Formatted text. */
  policyDescription: text,
  /** The address of its document. */
  relatedDocName: text,
})

/**
 * An answer is kept by id, so opening the same policy twice sends one request.
 */
export const getHrPolicyDetail = onceALogin((Id: string) =>
  microService.get('getHrPolicyDetail', { Id }, hrPolicyDetail, inTime),
)

const faq = record({ faqID: text, faqName: text })

export const getFaqs = () => microService.get('getFaqs', { PageIndex: 1, PageSize: 40 }, list(faq), inTime)

const faqDetail = record({
  faqSubName: text,
  /** Formatted text. */
  faqDescription: text,
  relatedDocName: text,
})

/**
 * The details come as a list under `faqList`; only its first row counts, and callers must allow
 * for none.
 */
const faqAnswer = inside('faqList', first(faqDetail))

export const getFAQDetailById = onceALogin((Id: string) =>
  microService.get('getFAQDetailById', { Id }, faqAnswer, inTime),
)

const newsArticle = record({
  newsTitle: text,
  newsDate: day('DD/MM/YYYY'),
  /** Formatted text. */
  newsDescription: text,
  relatedDocName: text,
})

export const getNewsAndArticles = () =>
  microService.get('getNewsAndArticles', undefined, list(newsArticle), inTime)
