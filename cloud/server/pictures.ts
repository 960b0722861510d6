/*
 * Builds picture and document files in memory, byte by byte, with no image or PDF library. A wish
 * for a PNG goes first to a cache and, when it is new, to a painter that fills raw pixel rows,
 * deflates them and wraps them in checksummed chunks. The PDF grows as one latin1 string, in which
 * a sign is a byte, so the length of the string serves as the file offset.
 */
import { crc32, deflateSync } from 'node:zlib'

/**
 * The length counts the data alone, while the checksum covers the type as well. The frame holds
 * both numbers, which then go before and behind the body.
 */
const chunk = (type: string, data: Buffer) => {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data])
  const frame = Buffer.alloc(8)
  frame.writeUInt32BE(data.length, 0)
  frame.writeUInt32BE(crc32(body), 4)
  return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)])
}

type Colour = readonly [number, number, number]

type Wish = [width: number, height: number, from: Colour, to: Colour]
/**
 * The key is all eight numbers joined by commas, so equal wishes share one Buffer: writing into it
 * would change the picture for everybody who holds it.
 */
const painted = new Map<string, Buffer>()

/** A real PNG: a soft landscape of two colours with a sun in it. Each new cloud hangs up the same ones. */
export function paint(...wish: Wish): Buffer {
  const name = String(wish)
  const picture = painted.get(name) ?? paintAnew(...wish)
  painted.set(name, picture)
  return picture
}

function paintAnew(...[width, height, from, to]: Wish): Buffer {
  // A row takes one filter byte and three bytes a pixel: 4 by 2 pixels need 2 * (1 + 12) = 26
  // bytes.
  const rows = Buffer.alloc(height * (1 + width * 3))
  // Where the hills begin in each column, as a part of the height from the top, between 0.47 and
  // 0.77. Column 0 has 0.67, so of 100 rows row 60 is still sky there and row 70 is hill.
  const hills = Array.from(
    { length: width },
    (_, x) => 0.62 + 0.1 * Math.sin(x / (width / 7)) + 0.05 * Math.cos(x / (width / 17)),
  )
  // The cap keeps a colour between the two given ones: deep below a high hill the mix would
  // otherwise pass 1.
  const mixed = (part: number, mix: number) => Math.round(from[part]! + (to[part]! - from[part]!) * Math.min(1, mix))
  const sun = { x: width * 0.72, y: height * 0.3, square: (height * 0.11) ** 2 }
  let at = 0
  for (let y = 0; y < height; y++) {
    // Filter type 0 says that the bytes of this row stand as they are.
    rows[at++] = 0
    const depth = y / height
    const sky = [0, 1, 2].map((part) => mixed(part, depth * 0.6))
    for (let x = 0; x < width; x++) {
      const hill = hills[x]!
      const isSun = (x - sun.x) ** 2 + (y - sun.y) ** 2 < sun.square
      for (let part = 0; part < 3; part++)
        rows[at++] = isSun ? 250 : depth > hill ? mixed(part, 0.75 + (depth - hill) * 0.6) : sky[part]!
    }
  }
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width, 0)
  header.writeUInt32BE(height, 4)
  // Eight bits a channel, colour type 2 for plain RGB, then the standard compression and filter,
  // and no interlacing.
  header.set([8, 2, 0, 0, 0], 8)
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a])
  const image = chunk('IDAT', deflateSync(rows, { level: 3 }))
  return Buffer.concat([signature, chunk('IHDR', header), image, chunk('IEND', Buffer.alloc(0))])
}

/** The size that a PNG states of itself. */
export const sizeOf = (bytes: Buffer) =>
  bytes.subarray(1, 4).toString('latin1') === 'PNG'
    ? { width: bytes.readUInt32BE(16), height: bytes.readUInt32BE(20) }
    : { width: null, height: null }

/**
 * A bare bracket or backslash would break a PDF string, so each gets a backslash. A sign outside
 * the latin1 range becomes one plain sign, which keeps one byte for each.
 */
const pdfText = (text: string) =>
  text.replace(/[\\()]/g, String.raw`\$&`).replace(/[^\x20-\xff]/g, (sign) => (sign === '’' ? "'" : '?'))

/** A real PDF of one page with a line of text below the other. */
export function write(lines: string[]): Buffer {
  const text = lines.map((line) => `(${pdfText(line)}) Tj T*`).join('\n')
  const stream = Buffer.from(`BT /F1 12 Tf 56 780 Td 18 TL\n${text}\nET`, 'latin1')
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${stream.length}>>stream\n${stream.toString('latin1')}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica/Encoding/WinAnsiEncoding>>',
  ]
  let file = '%PDF-1.4\n'
  // Each offset is taken before its object is appended, the first being 9, the length of the
  // heading. The order of the list gives the numbers that references such as "3 0 R" use, and the
  // padding keeps each entry at the 20 bytes that the format demands.
  const offsets = objects.map((object, at) => {
    const offset = file.length
    file += `${at + 1} 0 obj${object}endobj\n`
    return `${String(offset).padStart(10, '0')} 00000 n \n`
  })
  const start = file.length
  file += `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${offsets.join('')}`
  file += `trailer<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${start}\n%%EOF`
  return Buffer.from(file, 'latin1')
}
