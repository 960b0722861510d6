import { chmod, mkdir, readdir, rm, stat } from 'node:fs/promises'
import path from 'node:path'
import type { LocalExecutionRecord } from '../../../shared/bridge/localExecution.ts'
import type { LocalRepository } from '../../../shared/bridge/repos.ts'
import type { LocalMission } from '../../../shared/missions.ts'
import type { RepositoryRegistryService } from '../repositories/registry.ts'
import { isOrchestrationDecisionMission } from '../runners/mission/prompt.ts'

const ATTACHMENTS = 'guidance-attachments'
const RECENT_MS = 5_000
const KEPT_FOR_MS = 24 * 60 * 60_000

/** The folder that a runner works in. */
export type WorkingFolder = Pick<LocalRepository, 'id' | 'name' | 'path'>

/** The repository that the user linked to the mission's project, else one with the project's GitHub remote. */
export function findRepositoryForLocalMission(
  mission: LocalMission,
  repositories: LocalRepository[],
): LocalRepository | undefined {
  const existing = repositories.filter(({ exists }) => exists)
  const linked = existing.find(({ projectLinks = [] }) =>
    projectLinks.some((link) => link.workspaceId === mission.workspaceId && link.projectId === mission.projectId),
  )
  const gitHubName = mission.project.githubRepoFullName?.toLowerCase()
  return linked ?? (gitHubName ? existing.find(({ git }) => git.githubFullNames.includes(gitHubName)) : undefined)
}

export async function makePrivateFolder(folder: string) {
  await mkdir(folder, { recursive: true, mode: 0o700 })
  // It may have been there with other rights.
  await chmod(folder, 0o700)
}

/** Decides where missions work, and keeps the private folders of those that have no repository. */
export class WorkingFolders {
  private readonly repos: Pick<RepositoryRegistryService, 'list'>
  private readonly isolatedRoot: string

  constructor(repos: Pick<RepositoryRegistryService, 'list'>, isolatedRoot: string) {
    this.repos = repos
    this.isolatedRoot = isolatedRoot
  }

  /** Nothing when the mission's project has a repository that is not on this computer. */
  async find(mission: LocalMission): Promise<WorkingFolder | undefined> {
    if (isOrchestrationDecisionMission(mission)) return this.isolated(mission)
    const repository = findRepositoryForLocalMission(mission, await this.repos.list({ maxAgeMs: RECENT_MS }))
    if (repository) return repository
    return mission.project.githubRepoFullName ? undefined : this.isolated(mission)
  }

  /** Research and documents need no checkout; an interrupted run finds its folder again. */
  private async isolated({ id }: LocalMission): Promise<WorkingFolder> {
    const folder = path.join(this.isolatedRoot, id)
    await makePrivateFolder(folder)
    return { id: `isolated-${id}`, name: 'Isolated Quillon mission workspace', path: folder }
  }

  attachments(missionRunId: string): string {
    return path.join(this.isolatedRoot, ATTACHMENTS, missionRunId)
  }

  async removeAttachments(missionRunId: string) {
    await rm(this.attachments(missionRunId), { recursive: true, force: true })
  }

  /** Removes the private folders of missions that ended a day ago or earlier. */
  async sweep(records: LocalExecutionRecord[]) {
    const inUse = new Set(
      records
        .filter(({ status }) => ['running', 'interrupted', 'delivery_pending'].includes(status))
        .map(({ missionRunId }) => missionRunId),
    )
    const names = (await readdir(this.isolatedRoot).catch(() => [])).filter(
      (name) => name !== ATTACHMENTS && !inUse.has(name),
    )
    await Promise.allSettled(
      names.map(async (name) => {
        const folder = path.join(this.isolatedRoot, name)
        if ((await stat(folder)).mtimeMs < Date.now() - KEPT_FOR_MS) await rm(folder, { recursive: true, force: true })
      }),
    )
  }
}
