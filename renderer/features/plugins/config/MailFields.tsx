/*
 * Lays out the configuration of a mailbox in three parts: provider, account and servers. All
 * values belong to the form passed in; picking a provider or typing goes through its choose and
 * edit, and the new values come back with the next render. Only whether the server fields are open
 * for editing is kept here. While they are closed, the same values are shown as read-only tiles.
 */
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { fieldText, isOn } from '../logic/config-fields.ts'
import { mailPreset } from '../logic/mail-providers.ts'
import { ConfigField } from './ConfigField.tsx'
import type { ConfigForm } from './form.ts'
import { ProviderPicker } from './ProviderPicker.tsx'

/**
 * Maps field keys to their labels. The order of the entries is the order on screen, here and in
 * the server map below.
 */
const ACCOUNT: Record<string, TextKey> = {
  email: 'plugins.install.email.emailLabel',
  password: 'plugins.install.email.passwordLabel',
}
const SERVERS: Record<string, TextKey> = {
  imapHost: 'plugins.install.email.imapHostLabel',
  imapPort: 'plugins.install.email.imapPortLabel',
  smtpHost: 'plugins.install.email.smtpHostLabel',
  smtpPort: 'plugins.install.email.smtpPortLabel',
}

/**
 * A read-only tile for one server setting. Long values are cut off, so the title attribute carries
 * the full text.
 */
const Server = ({ name, value }: { name: string; value: string }) => (
  <div className="min-w-0 rounded-md border border-line bg-elevated px-3 py-2">
    <p className="text-xs leading-4 text-muted">{name}</p>
    <p className="truncate leading-5" title={value}>
      {value}
    </p>
  </div>
)

/** The form of a mailbox: who it belongs to says most of the rest. */
export function MailFields({ form }: { form: ConfigForm }) {
  const t = useText()
  const { slug, fields, values, provider, edit, choose } = form
  // The provider is stored next to the flag to tell for which choice the flag was set. Custom
  // starts open, since there is no preset to supply the servers.
  const [advanced, setAdvanced] = useState({ provider, isOpen: provider === 'custom' })
  // Setting state during render makes React render again at once, before the children, so the old
  // layout is not shown for the new provider. The comparison ends the loop: after the update both
  // providers are equal. Going from a preset to 'custom' opens the fields, and going back closes
  // them, whatever the button had set.
  if (advanced.provider !== provider) setAdvanced({ provider, isOpen: provider === 'custom' })

  // Undefined for custom, which also hides the button below; the server fields then stay open, as
  // there is nothing to fold them back to.
  const preset = provider === 'custom' ? undefined : mailPreset(provider)
  // Reads a value for the tiles. A key the schema does not list is taken straight from the typed
  // values, and is empty text when missing there too.
  const textOf = (key: string) => {
    const field = fields.find((one) => one.key === key)
    return field ? fieldText(field, values) : (values[key] ?? '')
  }
  // Builds an input for each key in the map that the schema really has. For the others flatMap
  // receives an empty list and adds nothing, so a schema without imapPort simply shows one input
  // less.
  const ask = (labels: Record<string, TextKey>) =>
    Object.entries(labels).flatMap(([key, label]) => {
      const field = fields.find((one) => one.key === key)
      return field
        ? [
            <ConfigField
              key={key}
              slug={slug}
              field={field}
              values={values}
              onChange={edit}
              label={t(label)}
              isCompact
            />,
          ]
        : []
    })
  return (
    <div className="grid gap-5">
      <Callout>
        <b className="font-semibold">{t('plugins.install.email.guideTitle')}</b>
        <p className="text-muted">{t('plugins.install.email.guideBody')}</p>
      </Callout>
      <section className="grid gap-2">
        <SectionHeading title={t('plugins.install.email.providerLabel')} level={4} />
        <ProviderPicker provider={provider} onChoose={choose} />
        {preset?.status === 'caution' && <Callout tone="warning">{t('plugins.install.email.outlookCaution')}</Callout>}
      </section>
      <section className="grid gap-2">
        <SectionHeading title={t('plugins.install.email.accountLabel')} level={4} />
        <div className="grid grid-cols-2 items-start gap-3 max-sm:grid-cols-1">{ask(ACCOUNT)}</div>
        <p className="text-xs leading-4 text-muted">{t(preset?.hintKey ?? 'plugins.install.email.hints.custom')}</p>
      </section>
      <section className="grid gap-2">
        <SectionHeading title={t('plugins.install.email.serverSettings')} level={4}>
          {preset && (
            <Button
              variant="ghost"
              size="sm"
              aria-expanded={advanced.isOpen}
              onClick={() => setAdvanced({ provider, isOpen: !advanced.isOpen })}
            >
              {t(advanced.isOpen ? 'plugins.install.email.hideAdvanced' : 'plugins.install.email.editAdvanced')}
            </Button>
          )}
        </SectionHeading>
        {advanced.isOpen ? (
          <>
            <div className="grid grid-cols-2 items-start gap-3 max-sm:grid-cols-1">{ask(SERVERS)}</div>
            {ask({ tls: 'plugins.install.email.tlsLabel' })}
          </>
        ) : (
          <div className="grid grid-cols-3 gap-2 max-sm:grid-cols-1">
            <Server name="IMAP" value={`${textOf('imapHost')}:${textOf('imapPort')}`} />
            <Server name="SMTP" value={`${textOf('smtpHost')}:${textOf('smtpPort')}`} />
            <Server
              name={t('plugins.install.email.security')}
              value={t(isOn(textOf('tls')) ? 'plugins.install.email.tlsEnabled' : 'plugins.install.email.tlsDisabled')}
            />
          </div>
        )}
      </section>
    </div>
  )
}
