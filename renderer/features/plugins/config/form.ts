/*
 * Holds the state behind the configuration panel: the typed text, the chosen mail provider and the
 * latest test. Every change goes through one function that also discards the test result, and
 * config turns the text into what is sent for testing or installing. A store outside the
 * components keeps forms whose installation is under way; a new form for the same workspace and
 * plugin starts from it.
 */
import { useRef, useState } from 'react'
import type { PluginTestResult } from '../../../api/plugin-accounts.ts'
import type { CatalogPlugin, PluginConfig } from '../../../api/plugins.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { currentLanguage, useText } from '../../../core/i18n.ts'
import { registerSignOutReset } from '../../../core/sign-out.ts'
import { usePluginsPage } from '../data/page-context.ts'
import {
  coercePluginConfig,
  isFilled,
  isSecretConfigKey,
  readField,
  schemaToConfigFields,
  WRONG,
  type PluginConfigField,
} from '../logic/config-fields.ts'
import { chooseProvider, editMailForm, EMPTY_MAIL_FORM, type MailForm } from '../logic/mail-form.ts'
import type { MailProviderChoice } from '../logic/mail-providers.ts'

/** GitHub connects by itself: only a token can be typed, whatever the catalogue asks for. */
function useFields({ slug, configSchema }: CatalogPlugin): PluginConfigField[] {
  const t = useText()
  if (slug !== 'github') return schemaToConfigFields(configSchema)
  return [
    {
      key: 'accessToken',
      label: t('plugins.install.github.accessToken'),
      type: 'string',
      required: true,
      description: t('plugins.install.github.accessTokenHint'),
    },
    {
      key: 'defaultRepo',
      label: t('plugins.install.github.defaultRepo'),
      type: 'string',
      required: false,
      description: t('plugins.install.github.defaultRepoHint'),
    },
  ]
}

/** What is on its way, by workspace and plugin: it may fail after its panel was left. Its secrets are not kept. */
const sent = new Map<string, MailForm>()
// The store outlives every component, so it has to be emptied at sign-out, or the next account
// could find this input.
registerSignOutReset(() => sent.clear())

const withoutSecrets = (form: MailForm): MailForm => ({
  ...form,
  values: Object.fromEntries(Object.entries(form.values).filter(([key]) => !isSecretConfigKey(key))),
})

/** What has been typed into the configuration of a plugin, and how its test went. */
export function useConfigForm(
  plugin: CatalogPlugin,
  onTest: (slug: string, config: PluginConfig) => Promise<PluginTestResult>,
) {
  const t = useText()
  const fields = useFields(plugin)
  const { orgSlug, wsSlug } = usePluginsPage()
  const name = `${orgSlug}/${wsSlug}/${plugin.slug}`
  // Read once, on mounting. A later change of plugin would not load its stored form, so the caller
  // has to remount the hook, as the modal does with its key.
  const [form, setForm] = useState(() => sent.get(name) ?? EMPTY_MAIL_FORM)
  const [isTesting, setTesting] = useState(false)
  const [result, setResult] = useState<PluginTestResult | null>(null)
  // Numbers edits and tests alike. It is a ref because a running test must see the latest number,
  // not that of its own render.
  const edits = useRef(0)
  const { slug } = plugin
  const { values, provider } = form

  /** A test says something only about what was tested. */
  const change = (next: MailForm) => {
    edits.current++
    setForm(next)
    setResult(null)
    setTesting(false)
  }
  const config = (): PluginConfig => {
    // The token and the repository go out as typed, without coercion.
    if (slug === 'github') return { authMode: 'manual_token', ...values }
    const typed = coercePluginConfig(fields, values, currentLanguage())
    // The provider is added only for a preset; a custom mailbox is described by its servers alone.
    return slug === 'email' && provider !== 'custom' ? { ...typed, provider } : typed
  }
  const test = async () => {
    // A test that starts at 0 takes number 1. If someone types before the answer arrives, the
    // counter moves to 2, 1 no longer matches and the answer is dropped; change has already ended
    // the testing state.
    const tested = ++edits.current
    setTesting(true)
    setResult(null)
    let answer: PluginTestResult
    try {
      // Building the configuration inside the try makes an error thrown there a failed test as
      // well.
      answer = await onTest(slug, config())
    } catch (error) {
      answer = { ok: false, error: safeErrorMessage(error, t('plugins.errors.testConnection')) }
    }
    if (tested !== edits.current) return
    setResult(answer)
    setTesting(false)
  }
  // Ready means that required fields are filled and no field is unreadable, so a malformed
  // optional number blocks too. With no fields at all, every() is true and the plugin can be
  // installed at once.
  return {
    slug,
    fields,
    values,
    provider,
    config,
    hasSecrets: fields.some(({ key }) => isSecretConfigKey(key)),
    isReady: fields.every(
      (field) => (!field.required || isFilled(field, values)) && readField(field, values, currentLanguage()) !== WRONG,
    ),
    isTesting,
    result,
    test: () => void test(),
    keep: () => void sent.set(name, withoutSecrets(form)),
    forget: () => void sent.delete(name),
    // Mail edits go through editMailForm, which gets the whole form, provider included; elsewhere
    // only the one key is replaced.
    edit: (key: string, text: string) =>
      change(slug === 'email' ? editMailForm(form, key, text) : { ...form, values: { ...values, [key]: text } }),
    choose: (next: MailProviderChoice) => change(chooseProvider(form, next)),
  }
}
export type ConfigForm = ReturnType<typeof useConfigForm>
