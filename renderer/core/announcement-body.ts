/** An image is a line of its own, with an address of the web. */
const ANNOUNCEMENT_IMAGE_LINE = /^!\[([^\]]*)\]\((https?:\/\/[^\s)]+)\)$/

export function parseImageLine(line: string): { alt: string; url: string } | null {
  const [, alt = '', url] = ANNOUNCEMENT_IMAGE_LINE.exec(line.trim()) ?? []
  return url ? { alt, url } : null
}

const ESCAPED: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }
const escapeHtml = (text: string) => text.replace(/[&<>"']/g, (sign) => ESCAPED[sign]!)

const TEXT_STYLE = 'margin:0 0 14px;font-size:15px;line-height:24px;color:#1E293B;'
const IMAGE_STYLE = 'max-width:100%;width:100%;height:auto;border-radius:10px;display:block;border:0;'

/** The body of an announcement as an e-mail shows it: a paragraph a line. */
export const announcementEmailHtml = (body: string) =>
  body
    .split('\n')
    .map((line) => {
      const image = parseImageLine(line)
      if (!image) return `<p style="${TEXT_STYLE}">${line.trim() ? escapeHtml(line) : '&nbsp;'}</p>`
      const [src, alt] = [escapeHtml(image.url), escapeHtml(image.alt || 'image')]
      return `<p style="margin:18px 0;"><img src="${src}" alt="${alt}" width="488" style="${IMAGE_STYLE}" /></p>`
    })
    .join('')

/** The text with an image in place of what is selected, or at its end. */
export function insertImageMarkdown(text: string, url: string, start?: number, end?: number) {
  const image = `\n![image](${url})\n`
  if (start !== undefined && end !== undefined) return text.slice(0, start) + image + text.slice(end)
  const before = text.trimEnd()
  return before ? before + image : image.trimStart()
}
