/** How files of a kind begin, read as one character a byte. */
const BEGINNINGS: [beginning: RegExp, type: string][] = [
  [/^\u0089PNG\r\n/, 'image/png'],
  [/^\u00FF\u00D8\u00FF/, 'image/jpeg'],
  [/^GIF8[79]a/, 'image/gif'],
  [/^RIFF.{4}WEBP/s, 'image/webp'],
  [/^\s*%PDF-/, 'application/pdf'],
  // A text in two bytes a character says so at its start.
  [/^(\u00FF\u00FE|\u00FE\u00FF)/, 'text/plain'],
]
// oxlint-disable-next-line no-control-regex -- only what is no text holds them
const NO_TEXT = /[\0-\u0008\u000E-\u001A\u001C-\u001F]/
const HEAD = 1024

/**
 * What a file is by its bytes, whatever its name and its sender say: one of the types that can be shown here, or
 * nothing. A web page is a text like any other.
 */
export async function realTypeOf(bytes: Blob): Promise<string | undefined> {
  const head = String.fromCharCode(...new Uint8Array(await bytes.slice(0, HEAD).arrayBuffer()))
  const known = BEGINNINGS.find(([beginning]) => beginning.test(head))
  return known?.[1] ?? (NO_TEXT.test(head) ? undefined : 'text/plain')
}

/** The words of a text file, also of one that an older spreadsheet has written. */
export async function readText(bytes: Blob): Promise<string> {
  const buffer = await bytes.arrayBuffer()
  const [first, second] = new Uint8Array(buffer)
  const decode = (encoding: string, fatal = false) => new TextDecoder(encoding, { fatal }).decode(buffer)
  if (first === 0xff && second === 0xfe) return decode('utf-16le')
  if (first === 0xfe && second === 0xff) return decode('utf-16be')
  try {
    return decode('utf-8', true)
  } catch {
    return decode('windows-1252')
  }
}
