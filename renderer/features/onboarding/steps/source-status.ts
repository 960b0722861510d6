/*
 * Puts into words what choosing a source leads to, from the loosely typed metadata of its option
 * and, for the label, from the audit.
 */
import type { SetupWizardAudit, SetupWizardOption } from '../../../api/setup-wizard.ts'
import type { Translate } from '../../../core/i18n.ts'

export function sourceStatusLabel(t: Translate, { metadata }: SetupWizardOption, audit?: SetupWizardAudit): string {
  const { pluginSlugs, sourceKind, requiresConnection } = metadata ?? {}
  // Anything but an array counts as no slugs, and such a source is never found ready.
  const slugs: unknown[] = Array.isArray(pluginSlugs) ? pluginSlugs : []
  // One and the same integration has to meet all three flags. Without an audit this is undefined
  // and the label follows from the metadata.
  const isReady = audit?.facts.integrations.some(
    ({ slug, installed, enabled, configured }) => slugs.includes(slug) && installed && enabled && configured,
  )
  // Comes first, so a desktop source that is set up reads as ready.
  if (isReady) return t('onboarding.tunnel.sourceStatus.ready')
  if (sourceKind === 'desktop') return t('onboarding.tunnel.sourceStatus.desktop')
  return t(requiresConnection ? 'onboarding.tunnel.sourceStatus.connect' : 'onboarding.tunnel.sourceStatus.included')
}

/**
 * A desktop source gets the text on the local folder even if it also requires a connection.
 */
export function sourceTooltip(t: Translate, { metadata }: SetupWizardOption): string | undefined {
  if (metadata?.['sourceKind'] === 'desktop') return t('onboarding.tunnel.tooltip.localFolder')
  return metadata?.['requiresConnection'] ? t('onboarding.tunnel.tooltip.sourcesConnect') : undefined
}
