/*
 * Names the sections of the account settings and gives each its label, icon and tint. The list of
 * names is the single source: the type and the parser both derive from it.
 */
import { KeyRound, LockKeyhole, ShieldCheck, SlidersHorizontal, TriangleAlert, UserRound } from 'lucide-react'
import type { ReactNode } from 'react'
import type { TextKey } from '../../../core/texts.ts'
import { sectionParser } from '../frame/sections.ts'
import type { SectionTint } from '../frame/SettingsSectionCard.tsx'

/** As links and addresses name them, in the order of the list. */
export const ACCOUNT_SETTINGS_SECTIONS = ['compte', 'preferences', 'securite', '2fa', 'tokens', 'danger'] as const
/**
 * Follows from the list, so a new name there widens the type by itself.
 */
type AccountSettingsSection = (typeof ACCOUNT_SETTINGS_SECTIONS)[number]

export const parseAccountSettingsSection = sectionParser(ACCOUNT_SETTINGS_SECTIONS)

interface Meta {
  label: TextKey
  icon: ReactNode
  tint: SectionTint
}

/**
 * As a Record over all the names, it fails to compile when a section has no entry, so list and
 * table can't drift apart.
 */
export const ACCOUNT_SECTION_META: Record<AccountSettingsSection, Meta> = {
  compte: { label: 'settings.account', icon: <UserRound />, tint: 'blue' },
  preferences: { label: 'settings.preferences', icon: <SlidersHorizontal />, tint: 'blue' },
  securite: { label: 'settings.security', icon: <LockKeyhole />, tint: 'amber' },
  '2fa': { label: 'settings.twoFa', icon: <ShieldCheck />, tint: 'violet' },
  tokens: { label: 'settings.apiTokens', icon: <KeyRound />, tint: 'violet' },
  danger: { label: 'settings.dangerZone', icon: <TriangleAlert />, tint: 'slate' },
}
