import type { OutputVariable } from '../../../../api/pipeline-steps.ts'
import { currentLanguage } from '../../../../core/i18n.ts'
import { readNumber, writeNumber } from '../../../../ui/fields/number.ts'
import type { VariableType } from '../../variables/catalog.ts'
import { extractTemplateReferences } from '../../model/tokens.ts'

const isAbsent = (value: unknown) => value === undefined || value === null

const plain = (value: unknown) =>
  typeof value === 'object' ? JSON.stringify(value) : String(value as string | number | boolean)

/** Written as people do, with a comma or a point, or as programs do. */
const asNumber = (text: string) => (text.trim() === '' ? NaN : (readNumber(text, currentLanguage()) ?? Number(text)))

/** What its field shows. */
export function formatDefaultValue({ type, defaultValue }: Pick<OutputVariable, 'type' | 'defaultValue'>): string {
  if (isAbsent(defaultValue)) return ''
  if (typeof defaultValue === 'number' && type !== 'json') return writeNumber(defaultValue, currentLanguage())
  return type === 'json' && typeof defaultValue !== 'string'
    ? JSON.stringify(defaultValue, null, 2)
    : plain(defaultValue)
}

/** What a typed text means for a type. Whatever can't be read yet, or names a value, stays a text. */
export function parseDefaultValueText(text: string, type: VariableType): unknown {
  if (text === '') return undefined
  if (extractTemplateReferences(text).length) return text
  if (type === 'number') return Number.isFinite(asNumber(text)) ? asNumber(text) : text
  if (type === 'boolean') return text === 'true' ? true : text === 'false' ? false : text
  if (type !== 'json') return text
  try {
    return JSON.parse(text) as unknown
  } catch {
    return text
  }
}

/** What is left of a default when its variable gets another type. */
export function coerceDefaultValue(value: unknown, type: VariableType): unknown {
  if (isAbsent(value)) return undefined
  switch (type) {
    case 'text':
      return plain(value)
    case 'number': {
      const number = typeof value === 'string' ? asNumber(value) : value
      return Number.isFinite(number) ? number : undefined
    }
    case 'boolean':
      return ['true', 'false'].includes(plain(value)) ? plain(value) === 'true' : undefined
    default:
      return value
  }
}

export const pickerTypesForVariableType = (type: VariableType): VariableType[] =>
  type === 'json' ? ['text', 'number', 'boolean', 'json'] : [type]
