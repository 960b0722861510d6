/*
 * Shows an installed plugin in a side panel, where it can be switched on or off and, after a
 * question, uninstalled. The calls themselves come from the caller as promises; this component
 * tracks their progress and shows their failures. One error state serves both actions and appears
 * in the panel or in the question, whichever is in front. The outer component gives each opening a
 * key, so state from an earlier one does not return.
 */
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { InstalledPlugin } from '../../../api/plugins.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatDate } from '../../../ui/format/date-format.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Property, PropertyList } from '../../../ui/layout/PropertyList.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import { useOpening } from '../data/opening.ts'
import { needsReconnect } from './PluginCard.tsx'

interface Props {
  plugin: InstalledPlugin | undefined
  onClose(): void
  /** Both tell a failure and pass it on. */
  onToggle(slug: string): Promise<void>
  /**
   * Must reject on failure. A promise that resolves is taken as done and closes the drawer.
   */
  onUninstall(slug: string): Promise<void>
}

/**
 * Here the plugin is required, as the outer component renders this one only when it has something
 * to show. The callbacks stay together in on, apart from the local functions of similar names.
 */
function Drawer({ plugin, isOpen, ...on }: Props & { plugin: InstalledPlugin; isOpen: boolean }) {
  const t = useText()
  const { slug, name, description, version, enabled, installedBy, installedAt } = plugin
  const [isToggling, setToggling] = useState(false)
  const [isConfirming, setConfirming] = useState(false)
  const [isUninstalling, setUninstalling] = useState(false)
  const [error, setError] = useState('')
  // A lost connection locks the switch, while uninstalling stays possible.
  const isLost = needsReconnect(plugin)

  // Does not flip the switch itself: checked follows the plugin passed in, so after a failure it
  // still shows the old state beside the error.
  const toggle = async () => {
    setError('')
    setToggling(true)
    try {
      await on.onToggle(slug)
    } catch (failure) {
      setError(safeErrorMessage(failure, t('plugins.errors.toggle')))
    }
    // Runs after a failure too, because the catch keeps the error here. Otherwise the switch would
    // stay locked.
    setToggling(false)
  }
  // Opens or closes the question. The error is cleared either way, so a failed toggle does not
  // show up in the question, nor a failed uninstall in the panel after cancelling.
  const ask = (isAsking: boolean) => {
    setError('')
    setConfirming(isAsking)
  }
  // Closes the question and then the drawer on success. On failure both stay open with the error
  // in the question, and the button is released for another try.
  const uninstall = async () => {
    setError('')
    setUninstalling(true)
    try {
      await on.onUninstall(slug)
      setConfirming(false)
      on.onClose()
    } catch (failure) {
      setError(safeErrorMessage(failure, t('plugins.errors.uninstall')))
    }
    setUninstalling(false)
  }
  // An empty error renders nothing. The same callout has two places: in the panel while nothing is
  // being confirmed, and in the question otherwise.
  const alert = error && (
    <Callout tone="error" role="alert">
      {error}
    </Callout>
  )
  return (
    <>
      <SlidePanel open={isOpen} onClose={on.onClose} title={name} width={420}>
        <div className="grid gap-5">
          {!isConfirming && alert}
          <section>
            <SectionHeading title={t('plugins.drawer.status')} level={3} />
            {isLost && (
              <Callout tone="warning" className="my-2">
                <b className="font-semibold">{t('plugins.drawer.needsReconnectTitle')}</b>
                <p className="text-muted">{t('plugins.drawer.needsReconnectDescription')}</p>
              </Callout>
            )}
            <PropertyList>
              <Property label={t('plugins.drawer.enabled')}>
                <Toggle
                  checked={enabled}
                  ariaLabel={t('plugins.drawer.enabled')}
                  disabled={isToggling || isLost}
                  onChange={() => void toggle()}
                />
                {isToggling && <Spinner />}
              </Property>
              <Property label={t('plugins.drawer.installedBy')}>{installedBy?.name}</Property>
              <Property label={t('plugins.drawer.installedAt')}>{formatDate(installedAt)}</Property>
            </PropertyList>
          </section>
          <section>
            <SectionHeading title={t('plugins.drawer.description')} level={3} />
            <p className="text-muted">{description}</p>
            <p className="mt-2 text-xs text-faint">v{version}</p>
          </section>
          <Button variant="danger" className="w-full" onClick={() => ask(true)}>
            <Trash2 size={14} aria-hidden />
            {t('plugins.drawer.uninstall')}
          </Button>
        </div>
      </SlidePanel>
      <Modal
        isOpen={isOpen && isConfirming}
        onClose={() => ask(false)}
        title={t('plugins.drawer.confirmUninstallTitle')}
        size="sm"
      >
        <div className="grid gap-4">
          <p className="text-muted">{t('plugins.drawer.confirmUninstallMessage', { name })}</p>
          {alert}
          <div className="flex justify-end gap-2">
            <Button variant="ghost" onClick={() => ask(false)}>
              {t('common.cancel')}
            </Button>
            <Button
              variant="danger"
              aria-label={t('plugins.drawer.confirmUninstallAriaLabel', { name })}
              disabled={isUninstalling}
              onClick={() => void uninstall()}
            >
              {isUninstalling && <Spinner />}
              {t('plugins.drawer.confirmUninstallButton')}
            </Button>
          </div>
        </div>
      </Modal>
    </>
  )
}

/** Manages an installed plugin that has no panel of its own. */
export function PluginDrawer({ plugin, ...on }: Props) {
  // What is rendered and whether it is open are kept apart, so the drawer can stay mounted while
  // closed. A new opening value remounts it, which resets the error, the question and both
  // progress flags.
  const { thing, isOpen, opening } = useOpening(plugin)
  return thing ? <Drawer key={opening} plugin={thing} isOpen={isOpen} {...on} /> : null
}
