/*
 * Turns a place in the app into words: the kind of screen a path leads to, and a block of labelled
 * lines about one referenced thing. Labels come through the translator that is passed in. The
 * block is built as a fixed list in which absent details leave empty entries, and these are
 * filtered out before the lines are joined.
 */
import { buildAppRoute } from '../../core/app-route.ts'
import { textFor, type Translate } from '../../core/i18n.ts'
import type { TextKey } from '../../core/texts.ts'
import type { ContextReference, ReferenceEntity } from '../menu/reference-menu.ts'

const SCREENS: Record<string, TextKey> = {
  projects: 'reference.kind.project',
  knowledge: 'sidebar.knowledge',
  team: 'sidebar.team',
  pipelines: 'reference.kind.pipeline',
  delegation: 'reference.screen.delegation',
  'ai-activity': 'reference.screen.activity',
  settings: 'reference.screen.settings',
  'super-admin': 'reference.screen.admin',
}

/** What kind of screen a path leads to. */
export function screenKindFromPath(path: string, t: Translate): string {
  // An organization may be called like a screen.
  const segments = path.replace(/^\/o\/[^/]+(?:\/w\/[^/]+)?/, '').split('/')
  // The order of the table decides, not that of the path: `/team/projects` counts as a project,
  // since `projects` stands first. Whole segments are compared, so `/teams` matches nothing and
  // gets the cockpit.
  const screen = Object.keys(SCREENS).find((name) => segments.includes(name))
  return t(screen ? SCREENS[screen]! : 'sidebar.cockpit')
}

/**
 * Also the order of the lines, and part of the translation keys.
 */
const PLACES = ['organization', 'workspace', 'project', 'scope', 'view', 'conversation'] as const

const nameOf = ({ id, name }: ReferenceEntity) => (name ? `${name} (${id})` : id)

/** What a thing is and where it is, to be pasted into a message or given to an assistant. */
export function buildReferenceContextText(reference: ContextReference, link: string, t: Translate): string {
  const { kind, name, id, summary, path } = reference
  // A summary is squeezed onto one line and cut to 1200 characters, so its line breaks can't pass
  // for further entries.
  const lines = [
    'Quillon',
    `${t('reference.target')}: ${textFor(`reference.kind.${kind}`, kind)} — ${name}`,
    ...PLACES.map((place) => reference[place] && `${t(`reference.${place}`)}: ${nameOf(reference[place])}`),
    id && `${t('reference.id')}: ${id}`,
    summary && `${t('reference.summary')}: ${summary.replaceAll(/\s+/g, ' ').trim().slice(0, 1200)}`,
    `${t('reference.link')}: ${link}`,
    `${t('reference.route')}: ${path ? buildAppRoute(path) : '/'}`,
  ]
  return lines.filter(Boolean).join('\n')
}
