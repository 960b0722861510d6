/*
 * Checks announcement images from three sides: a line read as an image, a body written as e-mail
 * HTML, and an image inserted into the text.
 */
import { expect, it } from 'vitest'
import { announcementEmailHtml, insertImageMarkdown, parseImageLine } from './announcement-body.ts'

it.each([
  ['  ![a](https://a.test/x.png)  ', { alt: 'a', url: 'https://a.test/x.png' }],
  ['![](http://a.test/x)', { alt: '', url: 'http://a.test/x' }],
  ['![a](https://a.test/x.png) more', null],
  ['![a](HTTPS://a.test/x.png)', null],
  ['![a](ftp://a.test/x.png)', null],
  ['![a](https://a.test/x y.png)', null],
])('%j is an image: %j', (line, image) => {
  expect(parseImageLine(line)).toEqual(image)
})

it('writes e-mails that show what was written', () => {
  const html = announcementEmailHtml('1 < 2\n\n![](https://a.test/?a&b)')
  expect(html).toContain('">1 &lt; 2</p>')
  expect(html).toContain('">&nbsp;</p>')
  // The empty alt text falls back to `image`, and the ampersand is escaped because the address
  // stands in an attribute.
  expect(html).toContain('<img src="https://a.test/?a&amp;b" alt="image" width="488"')
})

it('puts an image where the caret is', () => {
  expect(insertImageMarkdown('', 'u')).toBe('![image](u)\n')
  expect(insertImageMarkdown('text \n', 'u')).toBe('text\n![image](u)\n')
  // Offsets 1 and 2 select the `b`, which the image replaces.
  expect(insertImageMarkdown('abc', 'u', 1, 2)).toBe('a\n![image](u)\nc')
})
