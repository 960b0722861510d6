/*
 * Names the sections of the organization settings and gives each its label, icon and tint. The
 * list of names is the one source: the type, the parser and the table all come from it.
 */
import { Info, LayoutGrid, TriangleAlert, Users } from 'lucide-react'
import type { ReactNode } from 'react'
import type { TextKey } from '../../../core/texts.ts'
import { sectionParser } from '../frame/sections.ts'
import type { SectionTint } from '../frame/SettingsSectionCard.tsx'

/** As links and addresses name them. The last one is the owner's. */
export const ORG_SETTINGS_SECTIONS = ['membres', 'workspaces', 'info', 'danger'] as const
type OrgSettingsSection = (typeof ORG_SETTINGS_SECTIONS)[number]

export const parseOrgSettingsSection = sectionParser(ORG_SETTINGS_SECTIONS)

/**
 * The Record type asks for an entry for each name in the list, so a section added there does not
 * compile until it has one here.
 */
export const ORG_SECTION_META: Record<OrgSettingsSection, { label: TextKey; icon: ReactNode; tint: SectionTint }> = {
  membres: { label: 'orgSettings.section.members', icon: <Users />, tint: 'blue' },
  workspaces: { label: 'orgSettings.section.workspaces', icon: <LayoutGrid />, tint: 'violet' },
  info: { label: 'orgSettings.section.info', icon: <Info />, tint: 'slate' },
  danger: { label: 'orgSettings.section.danger', icon: <TriangleAlert />, tint: 'amber' },
}
