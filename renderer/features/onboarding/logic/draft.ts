/*
 * Reads a set-up draft and the answers to tell which actions may run, which blocks start selected
 * and which connections to offer. Connections have two origins, manual integration actions of the
 * draft and chosen sources that require one; needsConnectionStep asks whether either exists, and
 * offeredConnections sorts both into kinds. The draft may still be undefined, in which case the
 * answers alone decide.
 */
import type {
  SetupWizardAction,
  SetupWizardAudit,
  SetupWizardDraft,
  SetupWizardQuestion,
} from '../../../api/setup-wizard.ts'
import type { Answers } from './catalogue.ts'
import { answerSelectedIds, isNamed } from './options.ts'

type Permissions = SetupWizardAudit['permissions']

/** The others only tell what stays as it is, or what a person has to do. */
export const isApplicable = ({ kind }: SetupWizardAction) => kind !== 'manual' && kind !== 'unchanged'

/**
 * A non-empty permissions list takes precedence over the single permission. An action that names
 * neither is allowed, because every holds for an empty list.
 */
export function actionAllowed({ permission, permissions }: SetupWizardAction, held: Permissions): boolean {
  const required = permissions?.length ? permissions : permission ? [permission] : []
  return required.every((each) => held.includes(each))
}

/**
 * Blocks are collected, not actions: one action that passes is enough to select the block it
 * shares with others.
 */
export const defaultSelectedBlocks = ({ actions }: SetupWizardDraft, held: Permissions): ReadonlySet<string> =>
  new Set(
    actions
      .filter((action) => action.enabledByDefault && isApplicable(action) && actionAllowed(action, held))
      .map(({ blockId }) => blockId),
  )

/** What a person has to connect after the set-up. */
export const connectionsToMake = (draft: SetupWizardDraft | undefined) =>
  (draft?.actions ?? []).filter(
    ({ kind, blockId, metadata }) =>
      kind === 'manual' && blockId === 'integrations' && (metadata?.['sourceKey'] || metadata?.['sourceKind']),
  )

function chosenSourcesToConnect(questions: readonly SetupWizardQuestion[], answers: Answers) {
  // Names may be ids or values, hence the match through isNamed.
  const names = answerSelectedIds(answers['primary_sources'])
  const sources = questions.find(({ id }) => id === 'primary_sources')?.options ?? []
  return sources.filter((option) => option.metadata?.['requiresConnection'] && isNamed(option, names))
}

export const needsConnectionStep = (
  questions: readonly SetupWizardQuestion[],
  answers: Answers,
  draft: SetupWizardDraft | undefined,
) => chosenSourcesToConnect(questions, answers).length > 0 || connectionsToMake(draft).length > 0

export type ConnectionKind = 'github' | 'desktop' | 'plugins'
/**
 * The order in which connections are offered, whatever the order of the sources.
 */
const KINDS: readonly ConnectionKind[] = ['github', 'desktop', 'plugins']

function connectionKindOf(metadata: Record<string, unknown> = {}): ConnectionKind {
  const { pluginSlugs, sourceKey, sourceKind } = metadata
  const slugs: unknown[] = Array.isArray(pluginSlugs) ? pluginSlugs : []
  // Signs of GitHub are tested first, so a source with the slugs 'desktop' and 'github' counts as
  // 'github'. Metadata with no known sign ends as 'plugins'.
  if (slugs.includes('github') || sourceKey === 'github' || sourceKind === 'github') return 'github'
  if (sourceKind === 'desktop' || sourceKey === 'local_folder' || slugs.includes('desktop')) return 'desktop'
  return 'plugins'
}

export function offeredConnections(
  questions: readonly SetupWizardQuestion[],
  answers: Answers,
  draft: SetupWizardDraft | undefined,
): readonly ConnectionKind[] {
  const wanted = [...connectionsToMake(draft), ...chosenSourcesToConnect(questions, answers)].map(({ metadata }) =>
    connectionKindOf(metadata),
  )
  // Filtering KINDS gives each kind once and in fixed order. With nothing wanted, all three are
  // offered.
  return wanted.length ? KINDS.filter((kind) => wanted.includes(kind)) : KINDS
}
