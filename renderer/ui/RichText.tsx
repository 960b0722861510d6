import { useText } from '../core/i18n.ts'
import type { TextKey, TextValues } from '../core/texts.ts'

/** Stands for a value while the text is taken apart: what somebody called a workspace is never markup. */
const MARK = '\u0000'

/** A text of the tables whose words between strong tags show in bold. */
export function RichText({ text, values = {} }: { text: TextKey; values?: TextValues }) {
  const t = useText()
  const names = Object.keys(values)
  const marked = t(text, Object.fromEntries(names.map((name, at) => [name, `${MARK}${at}${MARK}`])))
  const fill = (part: string) =>
    part
      .split(MARK)
      .map((piece, at) => (at % 2 ? values[names[Number(piece)]!] : piece))
      .join('')
  return marked.split(/<\/?strong>/).map((part, at) => (at % 2 ? <strong key={part}>{fill(part)}</strong> : fill(part)))
}
