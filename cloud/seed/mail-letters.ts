import type { MailLine } from './mail-lines.ts'

/** As such letters are written: as high as the window, with a strip of pictures whose parts are links. */
export const newsletter = (title: string, text: string) => `<html><head><style>
.page { min-height: 100vh; background: #ffffff }
.button { background: #e4572e; color: #ffffff; padding: 10px 18px; text-decoration: none }
</style></head><body style="background:#ffffff;color:#222222">
<table class="page" width="100%"><tr><td align="center" valign="top" style="background:#f4f4f4;padding:24px">
<img src="https://pictures.shopkeepers.test/header.png" alt="" width="360" usemap="#strip">
<map name="strip">
<area shape="rect" coords="0,0,180,120" href="https://shopkeepers.test/shops" alt="${title}">
<area shape="rect" coords="180,0,360,120" href="https://shopkeepers.test/archive" alt="Archive">
</map>
<h1 style="font-family:sans-serif;color:#333333">${title}</h1>
<p style="font-family:sans-serif;color:#555555">${text}</p>
<p><a class="button" href="https://shopkeepers.test/read">${title}</a></p>
<img src="cid:signature@shopkeepers" alt="" width="160">
</td></tr></table></body></html>`

/** A report that comes every day, and that nobody ever answers. */
export const REPORTS = {
  count: 100,
  line: {
    subject: ['Daily report of your shop', 'Rapport quotidien de ta boutique'],
    from: 'hosting',
    hoursAgo: 12,
    at: 'customers',
    isHtml: true,
  } satisfies Omit<MailLine, 'said'>,
  text: [
    'Your shop was reachable all day. 412 people came by, 9 bought something.',
    'Ta boutique est restée accessible toute la journée. 412 visites, 9 achats.',
  ],
} as const

const paragraph = (text: string) => ({ type: 'paragraph', content: [{ type: 'text', text }] })
const body = (...content: object[]) => JSON.stringify({ type: 'doc', content })

export const listBody = (text: string, point: string) =>
  body(paragraph(text), { type: 'bulletList', content: [{ type: 'listItem', content: [paragraph(point)] }] })

/** What a mailbox's own program makes, and ours does not. */
export const tableBody = (text: string) => {
  const row = (...cells: string[]) => ({
    type: 'tableRow',
    content: cells.map((cell) => ({ type: 'tableCell', content: [paragraph(cell)] })),
  })
  return body(paragraph(text), { type: 'table', content: [row('500', '1.4 %'), row('2000', '1.2 %')] })
}
