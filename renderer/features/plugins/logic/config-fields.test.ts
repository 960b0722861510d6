/*
 * Checks the path from a plugin's schema to form fields, and from typed text to the configuration
 * that is sent. One schema is turned into eight fields up front, and the later tests read those
 * shared fields without changing them. Typed values are passed in separately, by the key of the
 * field.
 */
import { expect, it } from 'vitest'
import {
  coercePluginConfig,
  fieldText,
  isFilled,
  isSecretConfigKey,
  readField,
  schemaFieldType,
  schemaToConfigFields,
  WRONG,
} from './config-fields.ts'

it('finds the type of a field wherever its schema says it', () => {
  expect(schemaFieldType({ type: ['null', 'integer'] })).toBe('integer')
  // A `string` or `null` alternative does not end the search, so the later `number` wins.
  expect(schemaFieldType({ anyOf: [{ type: 'string' }, { type: 'null' }, { type: 'number' }] })).toBe('number')
  expect(schemaFieldType({})).toBe('string')
})

it('asks for nothing where a schema says nothing', () => {
  expect(schemaToConfigFields({ properties: null })).toEqual([])
  expect(schemaToConfigFields({ properties: { host: null } })).toEqual([
    { key: 'host', label: 'Host', type: 'string', required: false },
  ])
})

it('masks whatever may be a secret', () => {
  // `apiBaseUrl` is masked too, because "api" anywhere in a name is enough.
  expect(['apiToken', 'apiBaseUrl', 'smtpPass', 'clientCredentials'].every(isSecretConfigKey)).toBe(true)
  expect(['username', 'imapHost'].some(isSecretConfigKey)).toBe(false)
})

/**
 * Fields come out in the order of the properties, so these names must keep that order too. `port`
 * is the field of `imapPort`.
 */
const [host, port, transport, username, useTls, tls, retries, events] = schemaToConfigFields({
  required: ['useTls'],
  properties: {
    host: {},
    imapPort: { type: 'string' },
    transport: { type: 'string' },
    username: { type: 'string' },
    useTls: { type: 'boolean' },
    tls: { type: 'string' },
    retries: { default: 30 },
    events: { type: 'array', default: ['moved'] },
  },
}) as [F, F, F, F, F, F, F, F]
type F = ReturnType<typeof schemaToConfigFields>[number]

it('sends each value as it was typed, and untouched defaults as they are', () => {
  const fields = [host, port, transport, username, useTls, tls, retries, events]
  expect(port.label).toBe('Imap Port')
  // `imapPort` is missing here: an empty number without a default is left out, while empty texts
  // and switches that are off are sent.
  expect(coercePluginConfig(fields, {}, 'en')).toEqual({
    host: '',
    transport: '',
    username: '',
    useTls: false,
    tls: false,
    retries: 30,
    events: ['moved'],
  })
  const typed = { host: ' a ', imapPort: ' 993 ', transport: 'tcp', username: 'ada', useTls: 'true', tls: '1' }
  // Clearing `retries` does not bring back its default of 30: the empty text counts as typed, and
  // the number is left out. Spaces around the host stay.
  expect(coercePluginConfig(fields, { ...typed, retries: '', events: '["new"]' }, 'en')).toEqual({
    ...typed,
    imapPort: 993,
    useTls: true,
    tls: true,
    events: ['new'],
  })
})

it.each([
  [port, 'abc'],
  [port, '99.5'],
  [retries, '1x'],
  [events, 'moved'],
])('says that $key cannot be "%s"', (field, text) => {
  expect(readField(field, { [field.key]: text }, 'en')).toBe(WRONG)
  expect(coercePluginConfig([field], { [field.key]: text }, 'en')).toEqual({})
})

it('takes a switch as answered, and a default as typed', () => {
  expect(isFilled(useTls, {})).toBe(true)
  // The default counts as the text "30" until something is typed.
  expect(isFilled(retries, {})).toBe(true)
  expect(isFilled(host, { host: '  ' })).toBe(false)
  expect(fieldText(events, {})).toBe('["moved"]')
})
