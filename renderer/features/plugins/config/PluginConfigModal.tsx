/*
 * Opens a side panel that collects the configuration of a plugin, lets it be tested and submits it
 * for installation. The modal mounts a panel for each opening; the panel creates the form state
 * with useConfigForm and passes that one object to the field and test sections. Installing first
 * puts a copy of the input aside, then calls the parent, and drops the copy on success. Leaving
 * while that is still running keeps the copy, so a later opening can start from it.
 */
import { CircleCheck } from 'lucide-react'
import { useId } from 'react'
import type { PluginTestResult } from '../../../api/plugin-accounts.ts'
import type { CatalogPlugin, PluginConfig } from '../../../api/plugins.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { FailureText } from '../../../ui/FailureText.tsx'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { PluginIcon } from '../components/PluginIcon.tsx'
import { useOpening } from '../data/opening.ts'
import { ConfigField } from './ConfigField.tsx'
import { useConfigForm, type ConfigForm } from './form.ts'
import { MailFields } from './MailFields.tsx'

interface Props {
  /** Open while there is one. */
  plugin: CatalogPlugin | undefined
  /**
   * Also called by the panel itself after a successful installation, not only when someone
   * cancels.
   */
  onClose(): void
  /** Closes the panel when it is done. A failure is told by whoever installs; all that was typed stays. */
  onInstall(slug: string, config: PluginConfig): Promise<unknown>
  /**
   * Gets the configuration as it stands in the form, before anything is installed. A rejection is
   * turned into a failed result by useConfigForm.
   */
  onTest(slug: string, config: PluginConfig): Promise<PluginTestResult>
  title?: string
  installButtonLabel?: string
}

/**
 * Offers a trial of the current input and shows its outcome. The result is null before a test,
 * during one and after any edit, so neither message appears then; this is why ok is compared with
 * true and false separately. The button waits until every field is readable and the required ones
 * are filled.
 */
function TestSection({ form }: { form: ConfigForm }) {
  const t = useText()
  const { isReady, isTesting, result, test } = form
  return (
    <section className="grid gap-2 rounded-lg border border-line p-4">
      <div className="flex flex-wrap items-center justify-between gap-3">
        <div className="min-w-0">
          <h3 className="leading-5 font-semibold">{t('plugins.install.testTitle')}</h3>
          <p className="text-xs leading-4 text-muted">{t('plugins.install.testHint')}</p>
        </div>
        <Button variant="secondary" size="sm" disabled={isTesting || !isReady} onClick={test}>
          {isTesting && <Spinner />}
          {t('plugins.install.testButton')}
        </Button>
      </div>
      {result?.ok === true && (
        <p role="status" className="flex items-center gap-1.5 text-xs text-success">
          <CircleCheck size={14} aria-hidden />
          {t('plugins.install.testSuccess')}
        </p>
      )}
      {result?.ok === false && (
        <div role="alert">
          <FailureText error={result.error} code={result.code} fallback={t('plugins.install.testFailed')} />
        </div>
      )}
    </section>
  )
}

/**
 * Chooses what to show between the plugin header and the footer. Without fields there is one
 * sentence and no test; 'email' gets its own form, and the rest one input per field. The test
 * section appears only if some field holds a secret.
 */
function ConfigFields({ form }: { form: ConfigForm }) {
  const t = useText()
  const { slug, fields, values, hasSecrets, edit } = form
  if (!fields.length) return <p className="text-muted">{t('plugins.install.noConfigNeeded')}</p>
  return (
    <>
      {slug === 'github' && (
        <Callout>
          <b className="font-semibold">{t('plugins.install.github.helperTitle')}</b>
          <p className="text-muted">{t('plugins.install.github.helperBody')}</p>
        </Callout>
      )}
      <section className="grid gap-4">
        <div>
          <SectionHeading title={t('plugins.install.configuration')} level={3} />
          <p className="text-xs leading-4 text-muted">
            {t(hasSecrets ? 'plugins.install.configHintSensitive' : 'plugins.install.configHint')}
          </p>
        </div>
        {slug === 'email' ? (
          <MailFields form={form} />
        ) : (
          fields.map((field) => (
            <ConfigField key={field.key} slug={slug} field={field} values={values} onChange={edit} />
          ))
        )}
      </section>
      {hasSecrets && <TestSection form={form} />}
    </>
  )
}

/**
 * Holds the form for one opening. It needs a plugin at all times, hence the narrowed type, while
 * isOpen tells separately whether the panel is showing.
 */
function ConfigPanel({ plugin, isOpen, ...props }: Props & { plugin: CatalogPlugin; isOpen: boolean }) {
  const { onInstall, onTest, title, installButtonLabel } = props
  const t = useText()
  // Ties the submit button to the form by id, because the footer is rendered outside the form
  // element.
  const formId = useId()
  const form = useConfigForm(plugin, onTest)
  const { isBusy, submit } = useSubmission(isOpen, 'common.error', undefined, { announces: true })
  const { slug, name, description, category } = plugin

  // While an installation runs, the copy put aside by install must survive, as the outcome is
  // still open. When idle, closing means giving up, and the copy goes, including one left by a
  // failed attempt.
  const close = () => {
    if (!isBusy) form.forget()
    props.onClose()
  }
  // The copy is made before the request starts, so it exists even if the panel is left right away.
  // Success deletes it and yields true; a rejection becomes false and leaves both the copy and the
  // open form as they were.
  const install = () => {
    // Whoever leaves meanwhile finds it again, should it fail.
    form.keep()
    // Whoever installs has told of a failure.
    const work = () =>
      onInstall(slug, form.config()).then(
        () => {
          form.forget()
          return true
        },
        () => false,
      )
    // Closes only on true. After a failure the panel stays open with its input, ready for another
    // attempt.
    void submit(work, (isInstalled) => isInstalled && props.onClose())
  }
  // Only steers the tooltip that recommends a test; installing is not blocked by it. A failed test
  // counts as untested too, and a plugin without secrets never does.
  const isUntested = form.hasSecrets && !form.result?.ok
  return (
    <SlidePanel
      open={isOpen}
      onClose={close}
      title={title ?? t('plugins.install.title')}
      width={slug === 'email' ? 560 : 480}
      footer={
        <div className="flex justify-end gap-2">
          <Button variant="ghost" onClick={close}>
            {t(isBusy ? 'common.close' : 'common.cancel')}
          </Button>
          <Tooltip text={t('plugins.install.testRecommended')} disabled={!isUntested}>
            <Button
              type="submit"
              form={formId}
              variant={form.result?.ok === false ? 'secondary' : 'primary'}
              disabled={!form.isReady}
              aria-busy={isBusy}
            >
              {isBusy && <Spinner />}
              {installButtonLabel ?? t('plugins.install.installButton')}
            </Button>
          </Tooltip>
        </div>
      }
    >
      <form
        id={formId}
        autoComplete="off"
        noValidate
        className="grid gap-5"
        onSubmit={(event) => {
          // Keeps the browser from submitting the form itself, which would reload the page.
          event.preventDefault()
          // Checked here as well as on the button, so that no other way of submitting gets an
          // incomplete form through.
          if (form.isReady) install()
        }}
      >
        <div className="flex gap-3">
          <PluginIcon slug={slug} category={category} />
          <div className="min-w-0">
            <h3 className="text-md leading-5 font-semibold wrap-anywhere">{name}</h3>
            <p className="mt-0.5 text-muted">{description}</p>
          </div>
        </div>
        <ConfigFields form={form} />
      </form>
    </SlidePanel>
  )
}

/** Asks for what a plugin needs and hands it to whoever installs it. */
export function PluginConfigModal({ plugin, ...props }: Props) {
  // What useOpening returns is rendered instead of the plugin prop, which may already be undefined
  // while the panel is still mounted. The key gives each new value of opening a fresh panel, and
  // with it fresh form state.
  const { thing, isOpen, opening } = useOpening(plugin)
  return thing ? <ConfigPanel key={opening} plugin={thing} isOpen={isOpen} {...props} /> : null
}
