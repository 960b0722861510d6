import type { PluginConfig, PluginConfigSchema, PluginPropertySchema } from '../../../api/plugins.ts'
import type { Language } from '../../../core/i18n.ts'
import { readNumber } from '../../../ui/fields/number.ts'

/** One question of a configuration form. */
export interface PluginConfigField {
  key: string
  label: string
  type: string
  required: boolean
  description?: string
  defaultValue?: unknown
}

/** What has been typed, by the key of its field. Who has no entry yet has the field's default. */
export type FormValues = Readonly<Record<string, string>>

/** Plugins bring their own schemas: each part of one may be `null`. */
export function schemaFieldType(property: PluginPropertySchema | null): string {
  const { type, anyOf, oneOf } = property ?? {}
  const named = typeof type === 'string' ? type : type?.find((one) => one !== 'null')
  if (named) return named
  for (const alternative of [...(anyOf ?? []), ...(oneOf ?? [])]) {
    const found = schemaFieldType(alternative)
    if (found !== 'string' && found !== 'null') return found
  }
  return 'string'
}

const labelOf = (key: string) => key.charAt(0).toUpperCase() + key.slice(1).replaceAll(/[A-Z]/g, ' $&')

export function schemaToConfigFields(schema: PluginConfigSchema | null | undefined): PluginConfigField[] {
  const { properties, required } = schema ?? {}
  return Object.entries(properties ?? {}).map(([key, property]) => ({
    key,
    label: labelOf(key),
    type: schemaFieldType(property),
    required: Array.isArray(required) && required.includes(key),
    ...(property?.description && { description: property.description }),
    ...(property?.default !== undefined && { defaultValue: property.default }),
  }))
}

/** Better one field too many behind discs than a password in the clear. */
export const isSecretConfigKey = (key: string) => /token|key|secret|pass|credential|api/i.test(key)

/** The words of a name: `imapPort` and `imap_port` end with "port", `transport` does not. */
const wordsOf = (key: string) =>
  key
    .replaceAll(/([a-z\d])([A-Z])/g, '$1 $2')
    .replaceAll(/([A-Z])([A-Z][a-z])/g, '$1 $2')
    .toLowerCase()
    .split(/[^a-z\d]+/)
    .filter(Boolean)

type FieldKind = 'number' | 'flag' | 'list' | 'text'

/** How a value is asked for and sent. Schemas often say less than their names do. */
export function kindOf({ key, type, defaultValue }: PluginConfigField): FieldKind {
  const words = wordsOf(key)
  if (type === 'number' || type === 'integer' || typeof defaultValue === 'number' || words.at(-1) === 'port')
    return 'number'
  if (type === 'boolean' || typeof defaultValue === 'boolean' || words.join('') === 'tls' || words[0] === 'use')
    return 'flag'
  return typeof defaultValue === 'object' && defaultValue !== null ? 'list' : 'text'
}

export function configValueText(value: unknown): string {
  if (value === undefined || value === null) return ''
  return typeof value === 'object' ? JSON.stringify(value) : String(value as string | number | boolean)
}

export const fieldText = ({ key, defaultValue }: PluginConfigField, values: FormValues) =>
  values[key] ?? configValueText(defaultValue)

export const isOn = (text: string) => text === 'true' || text === '1'

/** A switch always says something. */
export const isFilled = (field: PluginConfigField, values: FormValues) =>
  kindOf(field) === 'flag' || fieldText(field, values).trim() !== ''

/** Typed text that is no value of its field. It is never sent. */
export const WRONG = Symbol('wrong')

function readList(text: string): unknown {
  try {
    const value: unknown = JSON.parse(text)
    return typeof value === 'object' && value !== null ? value : WRONG
  } catch {
    return WRONG
  }
}

/** What a field sends: nothing where an empty text has no meaning. */
export function readField(field: PluginConfigField, values: FormValues, language: Language): unknown {
  const typed = values[field.key]
  if (typed === undefined && field.defaultValue !== undefined) return field.defaultValue
  const text = typed ?? ''
  const kind = kindOf(field)
  if (kind === 'text') return text
  if (kind === 'flag') return isOn(text)
  if (!text.trim()) return undefined
  if (kind === 'list') return readList(text)
  const number = readNumber(text, language)
  if (number === undefined) return WRONG
  const isWhole = field.type === 'integer' || wordsOf(field.key).at(-1) === 'port'
  return isWhole && !Number.isInteger(number) ? WRONG : number
}

/** The configuration that a form sends. */
export function coercePluginConfig(
  fields: readonly PluginConfigField[],
  values: FormValues,
  language: Language,
): PluginConfig {
  const config: PluginConfig = {}
  for (const field of fields) {
    const value = readField(field, values, language)
    if (value !== undefined && value !== WRONG) config[field.key] = value
  }
  return config
}
