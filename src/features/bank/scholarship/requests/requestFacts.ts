/*
 * Draws a request for reading: facts about the child and course, then the amounts, then the
 * documents. A duration or percentage of 0 is passed on as empty text, so no '0 %' appears. The
 * amounts go in as pairs and not as an object, where two pay elements with the same description
 * would fall together under one key.
 */
import { html, nothing, t } from '#frame/view'
import type { Id } from '#server/read'
import { facts } from '#ui/facts'
import { getAmountInrFraction } from '#ui/money'
import { section } from '#ui/section'
import { documentRow, downloadDocument, viewDocument } from './documents'
import type { ScholarshipTransaction } from './requests.server'
import { durationName, requestTypeName } from './statuses'

function documentRows(transactionId: Id, documents: ScholarshipTransaction['documents']) {
  const rows = documents.map(({ documentId, documentDescription, blobFileName }) => {
    // The fallback also becomes the name under which the file is saved.
    const name = documentDescription || t('Document')
    return documentRow(name, '', {
      View: !!blobFileName && (() => viewDocument(blobFileName)),
      // Works by ids, so it is offered even where the document has no address to view.
      Download: () => downloadDocument(transactionId, documentId, name),
    })
  })
  // Without documents the heading is left out too.
  return rows.length ? section({ title: t('Documents') }, html`<div class="stack">${rows}</div>`) : nothing
}

/** All that a request holds, to read. */
export const requestFacts = (transactionId: Id, { detail, documents }: ScholarshipTransaction) => html`<div>
  ${facts(
    {
      Child: detail.nameOfChild,
      'Request type': t(requestTypeName(detail.requestType)),
      Year: detail.calendarDescription,
      'School or college': detail.instituteName,
      Course: detail.courseDescription,
      Duration: detail.courseDuration ? durationName(detail.courseDuration) : '',
      'Previous qualification': detail.previousYearCourseDescription,
      Grade: detail.previousYearGradeCode,
      Percentage: detail.previousYearPercentage ? `${detail.previousYearPercentage} %` : '',
      'Account number': detail.accountNumber,
      'Branch code': detail.branchCode,
    },
    { isInPairs: true },
  )}
  ${section(
    { title: t('Amounts') },
    facts(
      [
        ...detail.payElements.map(one => [
          one.tranTypeDescription || 'Amount',
          getAmountInrFraction(one.amount),
        ]),
        ['Total', getAmountInrFraction(detail.totalAmt)],
      ],
      { isInPairs: true, missing: '-' },
    ),
  )}
  ${documentRows(transactionId, documents)}
</div>`
