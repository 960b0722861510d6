import { expect, test } from 'vitest'
import { sanitizeMailHtml } from './sanitize.ts'

const read = (html: string) => new DOMParser().parseFromString(sanitizeMailHtml(html), 'text/html')
const waiting = (html: string) =>
  [...read(html).querySelectorAll<HTMLElement>('[data-quillon-image-source], [data-quillon-background-source]')].map(
    ({ dataset }) => dataset['quillonImageSource'] ?? dataset['quillonBackgroundSource'],
  )

test.each([
  [
    'remote pictures',
    '<img src="//a.test/b.png"><table background="http://a.test/c.png">',
    ['https://a.test/b.png', 'http://a.test/c.png'],
  ],
  ['pictures that came along', '<img src="cid:logo">', ['cid:logo']],
  [
    'no pixel that tells of reading',
    '<img src="http://a.test" width="1" height="2"><img src="http://a.test" style="display:none">',
    [],
  ],
  ['no mark that a mail brought along', '<p data-quillon-image-source="https://a.test/spy.png">', []],
])('holds back %s', (_, html, sources) => {
  expect(waiting(html)).toEqual(sources)
  expect(read(html).querySelector('[src], [background]')).toBeNull()
})

test('nothing of a mail runs or sends', () => {
  const mail = read(
    '<script>a</script><form action="x"><input><button>b</button></form><iframe src="x"></iframe><svg onload="a"></svg><p onclick="a">text</p>',
  )
  expect(mail.body.querySelector('script, form, input, button, iframe, svg, [onclick]')).toBeNull()
  expect(mail.body.textContent).toContain('text')
})

test('links and areas of pictures lead outside, or nowhere', () => {
  const mail = read(
    '<a href="https://a.test">a</a><map><area href="http://b.test"></map><a href="javascript:c">c</a><a href="/d">d</a>',
  )
  const links = [...mail.querySelectorAll('a, area')].map((link) => [
    link.getAttribute('href'),
    link.getAttribute('target'),
  ])
  expect(links).toEqual([
    ['https://a.test', '_blank'],
    ['http://b.test', '_blank'],
    [null, null],
    [null, null],
  ])
})

test('a mail as high as its window does not grow with it', () => {
  const mail = read('<style><!-- .a { min-height: 100vh; height: 50vh } --></style><p style="min-height:100vh">a</p>')
  const styles = [...mail.querySelectorAll('style')].map(({ textContent }) => textContent).join('')
  expect(styles + mail.querySelector('p')!.getAttribute('style')).not.toMatch(/\dvh/)
  expect(styles).toContain('height: 300px')
})
