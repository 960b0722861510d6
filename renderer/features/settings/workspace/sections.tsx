/*
 * Defines which sections the workspace settings have, in which order, and how each one is labelled
 * and coloured. The list is the source for the rest: the type of an id, the parser for addresses
 * and the table of labels and icons all depend on it.
 */
import { Bot, BrainCircuit, Info, ListChecks, Plug, ShieldCheck, TriangleAlert, Users, Workflow } from 'lucide-react'
import type { ReactNode } from 'react'
import type { TextKey } from '../../../core/texts.ts'
import type { SectionTint } from '../frame/SettingsSectionCard.tsx'
import { sectionParser } from '../frame/sections.ts'

/** As links and addresses name them, in the order of the list. */
export const WORKSPACE_SETTINGS_SECTIONS = [
  'membres',
  'roles',
  'agents',
  'connexions',
  'ia',
  'workflows',
  'progress',
  'infos',
  'danger',
] as const
/**
 * Taken from the list itself, so a new id there makes the compiler ask for an entry in the table
 * below and for content on the settings page.
 */
export type WorkspaceSettingsSection = (typeof WORKSPACE_SETTINGS_SECTIONS)[number]

export const parseWorkspaceSettingsSection = sectionParser(WORKSPACE_SETTINGS_SECTIONS)

/**
 * The label is a key and not a finished text, so the table can be built once, outside any
 * component; the page translates it while drawing.
 */
interface Meta {
  label: TextKey
  icon: ReactNode
  tint: SectionTint
}

/**
 * Looked up by id, so the order here has no effect on the list that is shown.
 */
export const workspaceSettingsSectionMeta: Record<WorkspaceSettingsSection, Meta> = {
  membres: { label: 'wsSettings.section.members', icon: <Users />, tint: 'blue' },
  roles: { label: 'wsSettings.section.roles', icon: <ShieldCheck />, tint: 'amber' },
  agents: { label: 'wsSettings.section.agents', icon: <Bot />, tint: 'violet' },
  connexions: { label: 'wsSettings.section.mcpConnections', icon: <Plug />, tint: 'blue' },
  ia: { label: 'wsSettings.section.aiConfig', icon: <BrainCircuit />, tint: 'violet' },
  workflows: { label: 'wsSettings.section.aiWorkflows', icon: <Workflow />, tint: 'violet' },
  progress: { label: 'wsSettings.section.progressStatuses', icon: <ListChecks />, tint: 'blue' },
  infos: { label: 'wsSettings.section.info', icon: <Info />, tint: 'slate' },
  danger: { label: 'wsSettings.section.danger', icon: <TriangleAlert />, tint: 'slate' },
}
