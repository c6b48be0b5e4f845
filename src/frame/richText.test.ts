/*
 * Runs `richText` and `firstFrame` on small pieces of markup and compares the result, as exact
 * strings, with what may reach the page. The cases of the table go through `shown`, which renders
 * into a loose element and waits for the sanitiser, which `richText` loads on first use. Frames
 * have a test of their own, since the same text must give different results with and without
 * `hasFrames`.
 */
import { render } from 'lit'
import { expect, test } from 'vitest'
import { firstFrame, richText } from './richText'

/**
 * Each text has to leave at least one element behind: the poll ends only when something other than
 * the `.coming` sign stands in the box. A text that is cleaned down to bare words or to nothing
 * would time out here.
 */
async function shown(text: string, hasFrames = false) {
  const place = document.createElement('div')
  render(richText(text, { hasFrames }), place)
  const box = place.querySelector('.rich-text')!
  await expect.poll(() => box.querySelector(':not(.coming)')).not.toBeNull()
  // Lit leaves marker comments around what it renders; without removing them no expected string
  // would match.
  return box.innerHTML.replace(/<!--.*?-->/g, '')
}

/**
 * In the order in which `keepApart` sets them, since `innerHTML` writes attributes in the order
 * they were added.
 */
const apart = 'target="_blank" rel="noopener"'

// A row holds its name, the text and the markup expected. Styles are expected in the order of
// `kept`, not of the source: `font-weight` comes before `font-style` although `font:italic` was
// written first. The 9pt of that row are 12 pixels, below the 19 from which `sizeOf` keeps a size,
// so no `font-size` is left. Among the signs, the single `§` has no entry and becomes `•`, while
// `alpha` has five letters and stays.
test.each([
  [
    'nothing runs',
    '<b>One</b><img src="x" onerror="alert(1)"><script>alert(1)</script>',
    '<b>One</b><img src="x">',
  ],
  [
    'a link opens outside',
    '<a\nhref="//a.test" target="_top">a</a>',
    `<a href="https://a.test" ${apart}>a</a>`,
  ],
  [
    'so does one of a map',
    '<map><area href="http://a.test"></map>',
    `<map><area href="http://a.test" ${apart}></map>`,
  ],
  [
    'no link leads within the app',
    '<a href="#settings">a</a><a href="/x">b</a><a href="javascript:alert(1)">c</a><svg><a xlink:href="/x"/></svg>',
    '<a>a</a><a>b</a><a>c</a>',
  ],
  [
    'nothing can be typed or sent',
    '<form action="https://a.test"><p id="password">Sign in</p><input type="password"><button></button></form>',
    '<p>Sign in</p>',
  ],
  [
    'emphasis stays, and what was chosen for paper goes',
    '<p class="x" style="font:italic 9pt Arial;color:red;width:9in;position:fixed;font-weight:bold">a</p><font color="00f" size="7">b</font>',
    '<p style="font-weight: bold; font-style: italic; --written: red;">a</p><font style="--written: rgb(0, 0, 255);">b</font>',
  ],
  [
    'the signs of other fonts are signs',
    '<p><span style="font-family:Wingdings"><span>§<span> </span></span></span>a <i style="font-family:Symbol">alpha</i></p>',
    '<p><span><span>•<span> </span></span></span>a <i>alpha</i></p>',
  ],
  [
    'a direction that was given holds',
    '<p style="direction:rtl;text-align:right">يعمل Jose</p>',
    '<p dir="rtl" style="text-align: right;">يعمل Jose</p>',
  ],
  ['line ends between tags are no breaks', '<ul>\n<li>One</li>\n</ul>', '<ul>\n<li>One</li>\n</ul>'],
  ['a plain text keeps its lines', 'One < two\nThree', 'One &lt; two<br>Three'],
])('in rich text %s', async (_, text, safe) => expect(await shown(text)).toBe(safe))

test('other pages are shown only where they are allowed, over https and kept apart', async () => {
  const unsafe = ['javascript:alert(1)', 'http://a.test', 'index.html', `//${location.host}/a.html`]
    .map(address => `<iframe src="${address}"></iframe>`)
    .join('')
  // The `<hr>` is what `shown` waits for: without `hasFrames` every frame goes, and nothing else
  // would be left to end the poll.
  const text = `<hr>${unsafe}<iframe srcdoc="x"></iframe><iframe src="//video.test/1"></iframe>`
  expect(await shown(text)).toBe('<hr>')
  expect(await shown(text, true)).toBe(
    '<hr><iframe src="https://video.test/1" sandbox="allow-scripts allow-same-origin allow-presentation"></iframe>',
  )
  // `firstFrame` parses the markup itself, without the sanitiser, so it answers at once and has to
  // agree with what was rendered above.
  expect([firstFrame(unsafe), firstFrame(text)]).toEqual([undefined, 'https://video.test/1'])
})
