/*
 * Takes the user from a model, through a project and a folder, to a created agent, and then on to
 * its first mission. What shows is derived from the shared setup state on each render, and the
 * controls call methods of `setup` that work on that state. `CreatedAgent` takes over once an
 * agent exists, while the choices above it stay on screen.
 */
import { Suspense } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { ToolAccessSummaryCard } from '../../tool-access/public.ts'
import { chosenOf } from '../data/local-setup.ts'
import { modelKey } from '../logic/activation.ts'
import type { LocalSetupProps } from './props.ts'

interface Props extends LocalSetupProps {
  /**
   * Gates the create button and is also handed to the tool access card as its `canManage`.
   */
  canCreate: boolean
  /** Opens a screen of the workspace, without this panel. */
  leaveFor(path: string): void
}

/**
 * Has three outcomes after creation. With no prerequisites read yet, only the verify button shows;
 * when they are not ready, a warning joins it; when they are ready, the button to the first
 * mission takes its place.
 */
function CreatedAgent({ setup, state, place, canCreate, leaveFor }: Props) {
  const t = useText()
  const { created, agent, prerequisites, busy } = state
  // Lets the parent render this part unconditionally, before and after creation.
  if (!created) return null
  // A missing repository is the one blocker with its own message, asking for a folder; the others
  // share a general one.
  const isRepositoryMissing = prerequisites?.blockers.some(({ code }) => code === 'repo_missing')
  return (
    <>
      <Callout tone="success" role="status">
        {t('activation.created', { name: agent?.name ?? t('activation.agentName') })}
      </Callout>
      <Suspense>
        {agent && (
          <ToolAccessSummaryCard
            agent={agent}
            orgSlug={place.orgSlug}
            wsSlug={place.wsSlug}
            canManage={canCreate}
            compact
            onAgentUpdated={setup.updateAgent}
          />
        )}
      </Suspense>
      {prerequisites && !prerequisites.ready && (
        <Callout tone="warning">
          {t(isRepositoryMissing ? 'activation.folderNeeded' : 'activation.reviewNeeded')}
        </Callout>
      )}
      {prerequisites?.ready ? (
        <Button onClick={() => leaveFor(`projects/${created.projectId}?view=tasks`)}>
          {t('activation.firstMission')}
        </Button>
      ) : (
        <Button variant="secondary" disabled={busy !== null} onClick={() => void setup.verify()}>
          {busy === 'verify' && <Spinner />}
          {t('activation.verify')}
        </Button>
      )}
    </>
  )
}

/** The agent: its model, its project, and the folder of this computer in which it works. */
export function AgentSection(props: Props) {
  const { setup, state, place, canCreate, leaveFor } = props
  const t = useText()
  const { busy, projects, created } = state
  // The selection is worked out from the state each time, so a new reading of the activation
  // cannot leave an outdated copy here.
  const { host, models, model, project, folder } = chosenOf(state, place.workspaceId)
  // One `busy` value serves the whole panel: any action locks the controls here, while the value
  // itself picks the spinner, such as 'folder' for the folder button and 'agent' for the create
  // button.
  const isBusy = busy !== null
  // Without a model there is nothing to configure. The warning needs at least one ready app;
  // otherwise the section stays empty, since the list of apps already asks for the sign-in. Past
  // this point `model` is known to exist.
  if (!model)
    return host?.apps.some((app) => app.state === 'ready') ? (
      <Callout tone="warning">{t('activation.noReadyModels')}</Callout>
    ) : null
  // Creation needs a project, a folder, the permission and no action under way. With a project but
  // no folder, for example, the warning offers the folder picker and the create button stays
  // disabled. Once `created` is set that button disappears, so the same state cannot start a
  // second creation from here.
  return (
    <section className="grid gap-3">
      <SectionHeading title={t('activation.agent')} level={3} />
      <SelectField
        label={t('activation.model')}
        value={modelKey(model)}
        disabled={isBusy}
        options={models.map((each) => ({ value: modelKey(each), label: each.label }))}
        onChange={setup.chooseModel}
      />
      {projects.length === 0 ? (
        <Button variant="secondary" onClick={() => leaveFor('cockpit?appPanel=createProject')}>
          {t('pell.actions.create_first_project')}
        </Button>
      ) : (
        <SelectField
          label={t('activation.project')}
          placeholder={t('activation.chooseProject')}
          value={project?.id}
          disabled={isBusy}
          options={projects.map(({ id, name }) => ({ value: id, label: name }))}
          onChange={setup.chooseProject}
        />
      )}
      {project && folder && <Callout tone="success">{t('activation.folderReady', { name: folder.name })}</Callout>}
      {project && !folder && (
        <Callout
          tone="warning"
          action={
            <Button variant="secondary" size="sm" disabled={isBusy} onClick={() => void setup.chooseFolder()}>
              {busy === 'folder' && <Spinner />}
              {t('activation.chooseFolder')}
            </Button>
          }
        >
          {t('activation.folderNeeded')}
        </Callout>
      )}
      {!created && (
        <Button disabled={isBusy || !project || !folder || !canCreate} onClick={() => void setup.createAgent()}>
          {busy === 'agent' && <Spinner />}
          {t('activation.createAgent')}
        </Button>
      )}
      <CreatedAgent {...props} />
      <p className="text-xs leading-4.5 text-muted">{t('activation.permissions')}</p>
      {!canCreate && <Callout tone="warning">{t('activation.needAdmin')}</Callout>}
    </section>
  )
}
