/*
 * Shows the form for a new workspace with a choice of set-up below the fields. The choice is state
 * of the modal: it starts at 'import' when there is a source workspace and at 'assisted'
 * otherwise. It is sent along with the name and slug, and the caller gets it back together with
 * the created workspace.
 */
import { useState } from 'react'
import { createWorkspace, listOrganizationWorkspaces, type Workspace } from '../../api/workspaces.ts'
import { useText } from '../../core/i18n.ts'
import { ChoiceCard } from '../../ui/ChoiceCard.tsx'
import { makeOnce } from '../../ui/forms/made-once.ts'
import { NewPlaceForm } from './NewPlaceForm.tsx'

/**
 * The cards appear in this order; 'import' is left out when there is no source name.
 */
const MODES = ['import', 'assisted', 'blank'] as const
export type SetupMode = (typeof MODES)[number]

interface ModesProps {
  chosen: SetupMode
  /** The workspace whose set-up can be copied. */
  sourceName: string | undefined
  onChoose(mode: SetupMode): void
}

function Modes({ chosen, sourceName, onChoose }: ModesProps) {
  const t = useText()
  return (
    <fieldset className="grid gap-2">
      <legend className="mb-1.5 text-xs font-semibold text-muted">{t('createWorkspace.setupLegend')}</legend>
      {MODES.filter((mode) => mode !== 'import' || sourceName !== undefined).map((mode) => (
        <ChoiceCard
          key={mode}
          group="workspace-setup"
          title={t(`createWorkspace.${mode}Title`)}
          description={t(`createWorkspace.${mode}Description`, { name: sourceName ?? '' })}
          isChosen={mode === chosen}
          onChoose={() => onChoose(mode)}
        />
      ))}
    </fieldset>
  )
}

interface Props {
  isOpen: boolean
  onClose(): void
  orgSlug: string
  sourceWorkspace?: { id: string; name: string } | null
  onCreated(workspace: Workspace, mode: SetupMode): unknown
}

export function CreateWorkspaceModal({ isOpen, onClose, orgSlug, sourceWorkspace = null, onCreated }: Props) {
  const t = useText()
  const source = sourceWorkspace?.id
  const usual = source ? 'import' : 'assisted'
  const [mode, setMode] = useState<SetupMode>(usual)
  // What the last render saw. Comparing while rendering, and not in an effect, lets React start
  // over with the right mode before it shows the old one. The new values must be stored whenever
  // they differ, or the comparison would never settle.
  const [before, setBefore] = useState({ isOpen, source })
  if (before.isOpen !== isOpen || before.source !== source) {
    setBefore({ isOpen, source })
    // Each opening starts with the usual choice; a closing dialog keeps what it shows.
    if (isOpen) setMode(usual)
  }
  return (
    <NewPlaceForm
      draftName={`new-workspace.${orgSlug}`}
      isOpen={isOpen}
      onClose={onClose}
      title={t('createWorkspace.title')}
      size="md"
      namePlaceholder={t('createWorkspace.namePlaceholder')}
      slugPlaceholder={t('createWorkspace.slugPlaceholder')}
      slugHint={t('createWorkspace.slugHint')}
      errorFallback="api.workspaces.createError"
      create={async ({ name, slug }) => {
        // Only 'import' names a source: with source 'w1' the request carries copyFromWorkspaceId
        // 'w1', while 'blank' carries just its mode.
        const copy = mode === 'import' && source ? { copyFromWorkspaceId: source } : {}
        const wanted = { name, slug, setupMode: mode, ...copy }
        const workspace = await makeOnce(['workspace', orgSlug, wanted], () => createWorkspace(orgSlug, wanted), {
          list: () => listOrganizationWorkspaces(orgSlug),
          isIt: (one) => one.slug === slug,
        })
        // This is the mode of the render that was submitted, so a card chosen while the request is
        // on its way changes neither the request nor what the caller is told.
        return () => onCreated(workspace, mode)
      }}
    >
      <Modes chosen={mode} sourceName={sourceWorkspace?.name} onChoose={setMode} />
    </NewPlaceForm>
  )
}
