/*
 * Answers what somebody needs to start working with agents on their own computer: their hosts,
 * usable models, recent connection commands and an unfinished project draft. From there the client
 * can queue a command that connects a local app, create an agent bound to one host, and ask
 * whether an agent can take on coding in a project. Hosts have two ids: clients are given the id
 * of the row, while commands are stored under desktopHostId, so the routes translate between them.
 */
import type {
  WorkspaceActivation,
  ActivationConnectionCommand,
  LocalAgentInput,
} from '../../renderer/api/activation.ts'
import { addAgent, agents } from '../agents/agents.ts'
import { Refusal, requiredText, type Routes } from '../server/api.ts'
import {
  chosenHost,
  chosenOwnHost,
  expireWork,
  hostCommands,
  hostStatusOf,
  queueHostCommand,
  runnerHosts,
} from '../agents/desktop-hosts.ts'
import { drafts } from '../projects/project-drafts.ts'
import { fieldsOf, newestBy, rowOf, rowsOf } from '../server/input.ts'
import { addToProject, projectOf } from '../projects/projects.ts'
import { allowedToolIds, catalogOfAgent, localAgentPolicy, policyOf, runnersOf } from '../agents/tool-access.ts'
import { runnersThatRefuse } from '../../shared/tool-access/whole-surface.ts'
import { sendNewAgent } from '../work/agents-in-projects.ts'

/**
 * Added to a command's createdAt to give its expiresAt: one created at 12:00 is shown as lasting
 * until 12:10.
 */
const COMMAND_LIFE_MS = 10 * 60_000

/** The guided set-up of working on one's own computer. */
const routes: Routes = (api, cloud) => {
  api.workspace.get('/activation', 'workspace.read', (call): WorkspaceActivation => {
    // Has to come before the reads below, so that the answer shows hosts and commands as this call
    // leaves them.
    expireWork(cloud)
    const own = rowsOf(call, runnerHosts(cloud)).filter(({ ownerId }) => ownerId === call.user.id)
    // Serves twice: it turns the desktopHostId of a command into the id that clients know, and its
    // keys decide which commands belong to the caller at all.
    const idOf = new Map(own.map(({ id, desktopHostId }) => [desktopHostId, id]))
    // The caller's most recently updated draft that is not completed. Without one this is
    // undefined, and pendingBrief is left out of the answer altogether.
    const brief = rowsOf(call, drafts(cloud))
      .filter(({ ownerId, status }) => ownerId === call.user.id && status !== 'completed')
      .toSorted(newestBy('updatedAt'))[0]
    return {
      desktop: {
        hosts: own.map((host) => ({
          id: host.id,
          displayName: host.displayName,
          status: hostStatusOf(host),
          acceptsMissions: host.acceptsMissions,
          apps: host.providers.map(({ provider, label, state }) => ({ provider, label, state })),
        })),
        // All that the person's own computers have: sharing them is for the other members.
        models: own.flatMap((host) =>
          host.providers
            .flatMap(({ models }) => models.filter(({ ready, capabilities }) => ready && capabilities.repoEdits))
            .map(({ provider, value, label }) => {
              // Each entry names exactly one host, so a model found on two computers is listed
              // twice. A host that is not online keeps its models in the list, but they can't be
              // selected.
              const hosts = [{ hostId: host.id, selectable: hostStatusOf(host) === 'online' }]
              return { provider, value, label, hosts }
            }),
        ),
        // Of two tries only the last one counts.
        connectionCommands: rowsOf(call, hostCommands(cloud))
          .filter(({ desktopHostId }) => idOf.has(desktopHostId))
          .toSorted(newestBy('createdAt'))
          .map(({ desktopHostId, type, payload, status, createdAt, error }) => ({
            hostId: idOf.get(desktopHostId)!,
            type,
            provider: (payload as Pick<ActivationConnectionCommand, 'provider'>).provider,
            status,
            expiresAt: new Date(Date.parse(createdAt) + COMMAND_LIFE_MS).toISOString(),
            error,
          })),
        downloadUrl: `${cloud.webUrl}/download`,
      },
      ...(brief && {
        pendingBrief: { projectId: brief.projectId ?? '', draftId: brief.id, projectName: brief.framing.name },
      }),
    }
  })

  api.workspace.post('/activation/local-app/connection', 'ai.use', (call) => {
    // Commands are queued under desktopHostId, so the id sent by the client is first resolved to
    // one of the caller's own hosts.
    const { desktopHostId } = chosenOwnHost(call, requiredText(call.body, 'hostId'))
    const payload = { provider: requiredText(call.body, 'provider') }
    return queueHostCommand(cloud, {
      workspaceId: call.workspace.id,
      desktopHostId,
      type: 'connect_local_runner',
      payload,
    })
  })

  api.workspace.post('/activation/local-agent', 'workspace.manage_members', (call) => {
    const name = requiredText(call.body, 'name')
    const rules = { hostId: 'text', provider: 'text', model: 'text', projectId: 'text' } as const
    const { hostId, provider, model, projectId } = fieldsOf<LocalAgentInput>(call.body, rules)
    if (!hostId || !provider || !model) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'An agent needs a computer.')
    // Goes through chosenHost, not the chosenOwnHost that the connection route uses.
    const host = chosenHost(call, hostId)
    const project = projectOf(call, projectId)
    // The slug joins the simplified name and the number of agents in the whole table: "My Agent"
    // becomes "my-agent-7" when there are seven. The tool policy is built only from those runners
    // of the host that belong to the chosen provider.
    const agent = addAgent(cloud, {
      workspaceId: call.workspace.id,
      name,
      slug: `${name.toLowerCase().replace(/\W+/g, '-')}-${agents(cloud).all().length}`,
      executionMode: 'local_desktop',
      localRunner: { provider, model, targetMode: 'specific_host', hostId, options: {} },
      toolAccessPolicy: localAgentPolicy(runnersOf(host).filter((runner) => runner.provider === provider)),
      acceptsNewRunners: true,
    })
    sendNewAgent(cloud, agent)
    addToProject(cloud, project, agent.userId, 'member')
    return { agentId: agent.id, projectId: project.id }
  })

  api.workspace.post('/activation/mission-prerequisites', 'ai.use', (call) => {
    const project = projectOf(call, requiredText(call.body, 'projectId'))
    // One linked host in the workspace is enough, whoever owns it. Not every reference has a
    // projectId, hence the test with "in" before it is compared.
    const isLinked = rowsOf(call, runnerHosts(cloud)).some(({ repositoryRefs }) =>
      repositoryRefs.some((ref) => 'projectId' in ref && ref.projectId === project.id),
    )
    const agent = rowOf(call, agents(cloud), requiredText(call.body, 'agentId'), 'AGENT_NOT_FOUND')
    const catalog = catalogOfAgent(cloud, agent)
    const refusing = runnersThatRefuse(policyOf(cloud, agent), catalog, catalog.runnerContexts ?? [])
    const allowed = allowedToolIds(cloud, agent)
    // Without requiredToolIds the list is empty and every() holds, so then only a refusing runner
    // can cause tools_denied.
    const { requiredToolIds = [] } = fieldsOf<{ requiredToolIds: string[] }>(call.body, { requiredToolIds: 'texts' })
    // The two blockers are independent and can appear together. A project with a GitHub repository
    // needs no linked folder.
    const blockers = [
      ...(isLinked || project.githubRepoFullName ? [] : [{ code: 'repo_missing' }]),
      ...(refusing.length || !requiredToolIds.every((id) => allowed.includes(id)) ? [{ code: 'tools_denied' }] : []),
    ]
    return { ready: blockers.length === 0, blockers }
  })
}
export default routes
