import type { DesktopProject } from '../../../../shared/records.ts'
import { CLOUD_API_BASE_URL } from '../../../core/cloud-address.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text, type Translate } from '../../../core/i18n.ts'
import type { SelectOption } from '../../../ui/select/options.ts'

export const runnerPanelErrorMessage = (error: unknown) => safeErrorMessage(error, text('common.error'))

/** One line for everything that a refresh could not load. */
export function refreshFailedSummary(messages: readonly string[]): string {
  const error = messages.find(Boolean)
  return !error || error === text('common.error')
    ? text('desktop.localRunners.panel.refreshFailed')
    : text('desktop.localRunners.panel.refreshFailedWithReason', { error })
}

const LOOPBACK = new Set(['localhost', '127.0.0.1', '::1'])

/** Whose cloud the program talks to. */
export function apiUrlKind(url: string): 'local' | 'cloud' | 'custom' {
  if (!URL.canParse(url)) return 'custom'
  const { hostname, origin } = new URL(url)
  if (LOOPBACK.has(hostname.replace(/^\[|\]$/g, ''))) return 'local'
  return URL.canParse(CLOUD_API_BASE_URL) && origin === new URL(CLOUD_API_BASE_URL).origin ? 'cloud' : 'custom'
}

/** With which project a local folder can be linked. */
export const projectLinkOptions = (projects: readonly DesktopProject[], t: Translate): SelectOption[] => [
  {
    value: '',
    label: t('desktop.localRunners.repos.noProjectLink'),
    description: t('desktop.localRunners.repos.noProjectLinkHint'),
  },
  ...projects.map(({ id, name, githubRepoFullName }) => ({
    value: id,
    label: name,
    description: githubRepoFullName || t('desktop.localRunners.repos.localProject'),
  })),
]
