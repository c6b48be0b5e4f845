/** A page of one of the company's other services, which the app opens in a window or a frame. */
export const webPage = (title: string, content: string, style = '') =>
  new Blob(
    [
      `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
      <title>${title}</title><style>body{max-width:24rem;margin:3rem auto;padding:0 1rem;font:1rem/1.5 sans-serif}
      a{display:block;padding:.75rem 0}${style}</style><h1>${title}</h1>${content}`,
    ],
    { type: 'text/html' },
  )
