import type { Language } from '../../core/i18n.ts'

const COMMA_GROUPS = /^-?[1-9]\d{0,2}(,\d{3})+(\.\d*)?$/
const POINT_GROUPS = /^-?[1-9]\d{0,2}(\.\d{3})+(,\d*)?$/
const PLAIN = /^-?(\d+\.?\d*|\.\d+)$/

/** `1,500` alone can mean two things: in English it is one and a half thousand, in French one and a half. */
function withoutGroups(text: string, language: Language) {
  const marks = text.replaceAll(/[^.,]/g, '').length
  if (COMMA_GROUPS.test(text) && (marks > 1 || language === 'en')) return text.replaceAll(',', '')
  if (POINT_GROUPS.test(text) && marks > 1) return text.replaceAll('.', '')
  return text
}

/** What somebody typed, with a comma or a point, as a number; undefined when it is none. */
export function readNumber(typed: string, language: Language): number | undefined {
  const text = typed.replaceAll(/[\s'’]/g, '').replace('−', '-')
  const plain = withoutGroups(text, language).replace(',', '.')
  return PLAIN.test(plain) ? Number(plain) : undefined
}

/** As people write it, without groups: what stands in a field is typed on. */
export const writeNumber = (value: number, language: Language) =>
  value.toLocaleString(language, { useGrouping: false, maximumFractionDigits: 10 })
