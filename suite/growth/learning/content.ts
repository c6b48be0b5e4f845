/*
 * Serves what the catalogue's links lead to: sample documents, a generated code of conduct, the
 * film decoded from base64 when asked for, and small web pages for the interactive modules. The
 * keys are the catalogue's addresses without `/suite/files/` or `/suite/portal/`, so an address
 * and its key have to change together.
 */
import { samples } from '#suite/files'
import { pdfOfPages } from '#suite/pdf'
import { type Answers, HttpError } from '#suite/suite'
import { webPage } from '#suite/webPage'
import { film } from './film'

export const files: Answers['files'] = {
  ...samples(
    'Safety handbook.pdf',
    'Tools & machines.pdf',
    'Quality manual.pdf',
    'Control charts.pdf',
    'Shift handover.pdf',
  ),

  'stored/Our code of conduct.pdf': ({ company }) =>
    pdfOfPages(
      ['Our code of conduct', [`At ${company.name} we are honest with each other and with our customers.`]],
      ['Safety first', ['Anybody may stop work that is unsafe.']],
      [
        'Gifts and concerns',
        ['Decline a costly gift, and report it.', 'Tell your manager or HR of any concern.'],
      ],
    ),

  'learning/Safety film.webm': () =>
    new Blob([Uint8Array.from(atob(film), letter => letter.charCodeAt(0))], { type: 'video/webm' }),
}

const done = '<p>Close this window when you are done.</p>'

export const portal: Answers['portal'] = {
  'learning/scorm': () =>
    webPage('SCORM package', `<p>Walk through the plant and spot the hazards.</p>${done}`),
  'learning/interactive': () =>
    webPage('Interactive content', `<p>Match each sign to its meaning.</p>${done}`),

  /** Stands for the online viewer; it shows only the company's own files. */
  'viewer/gview'({ query: { url = '' } }) {
    if (!url.startsWith('/suite/files/')) throw new HttpError(404, 'There is no such file')
    // The address lands inside double-quoted attributes, so quotes and angle brackets are
    // percent-encoded and ampersands become entities, which the browser turns back: `Tools &
    // machines.pdf` still leads to the same file.
    const address = url.replace(/["<>]/g, encodeURIComponent).replaceAll('&', '&amp;')
    return webPage(
      'Document',
      `<a href="${address}">Download</a><iframe src="${address}" title="Document"></iframe>`,
      'body{max-width:60rem;margin-top:0}iframe{width:100%;height:80vh;border:0}',
    )
  },
}

export const open = Object.keys(portal)
