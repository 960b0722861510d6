/*
 * Tests that previews go by the bytes of a file: first the detection of types and encodings and
 * the size rules, then the component with a reader that the test supplies. The component tests
 * claim a PDF each time while the bytes are text, so what appears shows which of the two was
 * believed.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { NotificationProvider } from '../../contexts/notifications.tsx'
import { formatByteSize, isTooLarge } from './file.ts'
import { FilePreview } from './FilePreview.tsx'
import { readText, realTypeOf } from './real-type.ts'

const PAGE = '<!doctype html><script>alert(1)</script>'

it.each([
  ['image/png', [0x89, 0x50, 0x4e, 0x47, 13, 10, 26, 10]],
  ['image/jpeg', [0xff, 0xd8, 0xff, 0xe0, 0]],
  ['image/gif', 'GIF89a\0\0'],
  ['image/webp', 'RIFF\0\0\n\0WEBPVP8 '],
  ['application/pdf', '%PDF-1.7\n\0'],
  ['text/plain', PAGE],
  ['text/plain', 'Élan;1,5\r\n'],
  ['text/plain', ''],
  [undefined, 'PK\u0003\u0004\0\0'],
])('knows %s by its bytes', async (type, bytes) => {
  const content = typeof bytes === 'string' ? bytes : new Uint8Array(bytes)
  // Every blob claims to be a PDF, so a right answer for the others can only come from the bytes.
  expect(await realTypeOf(new Blob([content], { type: 'application/pdf' }))).toBe(type)
})

it('reads texts as whoever wrote them', async () => {
  // The same letter in UTF-8, in Windows-1252, and in UTF-16 with either byte order. The lone 0xe9
  // is not valid UTF-8, which is what leads to the Windows-1252 fallback.
  const texts = [[0xc3, 0xa9], [0xe9], [0xff, 0xfe, 0xe9, 0], [0xfe, 0xff, 0, 0xe9]]
  expect(await Promise.all(texts.map((bytes) => readText(new Blob([new Uint8Array(bytes)]))))).toEqual(
    Array(4).fill('é'),
  )
})

it('writes sizes as people do, and previews texts of up to a quarter of a megabyte', () => {
  // 1,600,000 / 1,048,576 is about 1.53, written with one decimal.
  expect([1023, 1024, 1_600_000].map(formatByteSize)).toEqual(['1,023 bytes', '1 kB', '1.5 MB'])
  expect([isTooLarge('text', 262_144), isTooLarge('text', 262_145)]).toEqual([false, true])
})

/**
 * The claimed type and the small size let the component fetch at all; a type it can't show would
 * never call `read`.
 */
const show = (read: () => Promise<Blob>) =>
  render(
    <NotificationProvider>
      <FilePreview name="offer.pdf" type="application/pdf" size={40} read={read} />
    </NotificationProvider>,
  )

it('shows the source of a web page that is called a PDF, and never the page', async () => {
  const { container } = show(async () => new Blob([PAGE], { type: 'text/html' }))
  expect((await screen.findByText(PAGE)).tagName).toBe('PRE')
  expect(container.querySelector('iframe')).toBeNull()
})

it('offers another try when the file did not come', async () => {
  // Fails once and then succeeds, so the text can only come from a second call.
  const read = vi
    .fn<() => Promise<Blob>>()
    .mockRejectedValueOnce(new Error('offline'))
    .mockResolvedValue(new Blob(['Hi']))
  show(read)
  fireEvent.click(await screen.findByRole('button', { name: 'Try again' }))
  expect(await screen.findByText('Hi')).toBeTruthy()
})
