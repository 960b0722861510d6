import type { PluginTestResult } from '../../../api/plugin-accounts.ts'
import { useState } from 'react'
import {
  fetchInstalledPlugins,
  installPlugin,
  testPluginConfig,
  togglePlugin,
  uninstallPlugin,
  type InstalledPlugin,
  type PluginConfig,
} from '../../../api/plugins.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { meaningOf, safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { pluginTestFailureMessage } from '../logic/connections.ts'
import { usePluginsPage } from './page-context.ts'
import type { PluginsSnapshot } from './plugins.ts'

/** Says how a change ended, and reads everything again before it counts as done. */
export function useOutcome() {
  const { plugins } = usePluginsPage()
  const { addNotification } = useNotifications()
  return {
    async succeed(message: string, answered?: Partial<PluginsSnapshot>) {
      if (answered) plugins.keep(answered)
      addNotification({ type: 'success', message })
      await plugins.reload()
    },
    fail(error: unknown, fallback: string) {
      addNotification({ type: 'error', message: safeErrorMessage(error, fallback) })
      // The change may have been made, with only its answer lost, or somebody else's stood in its way.
      void plugins.reload()
    },
  }
}

/** What people do with a plugin. A failure is told, then passed on to whoever asked. */
export function usePluginOperations() {
  const t = useText()
  const { orgSlug, wsSlug, plugins } = usePluginsPage()
  const { succeed, fail } = useOutcome()
  const find = (all: PluginsSnapshot, slug: string) => all.installed.find((plugin) => plugin.slug === slug)

  /** `isDone` says whether a plugin, or none, is as it was wanted. */
  const attempt = async <Answer>(
    call: () => Promise<Answer>,
    slug: string,
    isDone: (now: InstalledPlugin | undefined) => boolean,
    done: (now: Answer | InstalledPlugin | undefined) => string,
    fallback: string,
  ) => {
    let now: Answer | InstalledPlugin | undefined
    try {
      now = await changeOnce(call, {
        async read() {
          const newest = await plugins.reload()
          if (!newest) throw new Error('The plugins could not be read.')
          return find(newest, slug)
        },
        isDone,
      })
    } catch (error) {
      fail(error, fallback)
      throw error
    }
    await succeed(done(now))
  }
  return {
    install(slug: string, config: PluginConfig) {
      let isTaken = false
      return attempt(
        () =>
          installPlugin(orgSlug, wsSlug, slug, config).catch((failure: unknown) => {
            // A colleague was quicker, with settings of their own.
            isTaken = meaningOf(failure) === 'overtaken'
            throw failure
          }),
        slug,
        (now) => now !== undefined && !isTaken && !find(plugins, slug),
        () => t('plugins.notifications.installed'),
        t('plugins.errors.install'),
      )
    },
    test: (slug: string, config: PluginConfig) => testPluginConfig(orgSlug, wsSlug, slug, config),
    toggle(slug: string) {
      const isWanted = !find(plugins, slug)?.enabled
      return attempt(
        async () => {
          // The call only says "the other way round", and a colleague may have pressed it since.
          const newest = (await fetchInstalledPlugins(orgSlug, wsSlug)).find((plugin) => plugin.slug === slug)
          return newest?.enabled === isWanted ? newest : togglePlugin(orgSlug, wsSlug, slug)
        },
        slug,
        (now) => now?.enabled === isWanted,
        // A colleague may have pressed it at the same time.
        (now) => t(now?.enabled ? 'plugins.notifications.enabled' : 'plugins.notifications.disabled'),
        t('plugins.errors.toggle'),
      )
    },
    uninstall: (slug: string) =>
      attempt(
        () => uninstallPlugin(orgSlug, wsSlug, slug),
        slug,
        (now) => !now,
        () => t('plugins.notifications.uninstalled'),
        t('plugins.errors.uninstall'),
      ),
  }
}

/** The actions on the rows of a panel: one row at a time is marked as busy, and the last failure is kept. */
export function useRowActions() {
  const [busyId, setBusyId] = useState<string | null>(null)
  const [error, setError] = useState('')
  return {
    busyId,
    error,
    clearError: () => setError(''),
    /** Answers whether it worked. */
    async run(id: string, action: () => Promise<unknown>, fallback: string, onFailure?: (error: unknown) => void) {
      setError('')
      setBusyId(id)
      let worked = true
      try {
        await action()
      } catch (failure) {
        worked = false
        onFailure?.(failure)
        setError(safeErrorMessage(failure, fallback))
      }
      setBusyId((now) => (now === id ? null : now))
      return worked
    },
  }
}

/** Says how the test of an account went. Its state may be another one afterwards, also when it failed. */
export function useAccountTest() {
  const t = useText()
  const { plugins } = usePluginsPage()
  const { addNotification } = useNotifications()
  return async (service: 'email' | 'x', testing: Promise<PluginTestResult>) => {
    const result = await testing
    addNotification(
      result.ok
        ? { type: 'success', message: t(`${service}.workspacePanel.testOk`) }
        : { type: 'error', message: pluginTestFailureMessage(result, t(`${service}.workspacePanel.testFail`)) },
    )
    await plugins.reload()
  }
}
