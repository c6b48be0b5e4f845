/*
 * Answers a question with a small web page: the text is matched against a few word patterns, and
 * the page holds a form that sends the next question. Nothing is remembered between requests, so a
 * page shows just the latest question and its answer.
 */
import type { Answers } from '#suite/suite'
import { webPage } from '#suite/webPage'

/**
 * The first pattern that matches wins, so the order counts: "password for my payslip" gets the
 * answer about locked logins, not the one about payslips.
 */
const known: [word: RegExp, answer: string][] = [
  [
    /sign|log ?in|password|lock/i,
    'After five wrong passwords your login is locked. Choose “Unlock my account” on the login screen.',
  ],
  [/leave|holiday/i, 'Open Leave in the menu. Your balance stands beside each type.'],
  [/pay|salary|slip/i, 'Payslips come on the last working day of the month. You find them under Payslips.'],
  [/punch|attendance/i, 'A missing punch can be put right under Regularize, for up to 30 days.'],
]

/**
 * The question goes back into the markup, so these signs become numeric references: "<" turns into
 * "&#60;".
 */
const escape = (text: string) => text.replace(/[&<>"]/g, sign => `&#${sign.charCodeAt(0)};`)

const style = `form{display:flex;gap:.5rem}input{flex:1;min-width:0}input,button{padding:.7rem;border:1px solid #999;border-radius:.7rem;font:inherit}
  p{padding:.7rem 1rem;border-radius:1rem;background:#eee;color:#111}p.own{margin-left:3rem;background:#0d5c75;color:#fff}`

/** Stands in for the company's chat bot. */
export const portal: Answers['portal'] = {
  chatBot({ query }) {
    const question = query.question?.trim()
    // A missing or blank question gets the general hint.
    const answer = question
      ? (known.find(([word]) => word.test(question))?.[1] ??
        'I don’t know that yet. Please ask your HR team.')
      : 'Ask me about leave, pay, attendance or signing in.'
    return webPage(
      'How can I help?',
      `${question ? `<p class="own">${escape(question)}</p>` : ''}<p>${answer}</p>
      <form><input name="question" aria-label="Your question" placeholder="Your question"><button>Ask</button></form>`,
      style,
    )
  },
}

export const open: Answers['open'] = ['chatBot']
