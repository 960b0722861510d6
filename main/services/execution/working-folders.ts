import { chmod, mkdir, readdir, rm, rmdir } from 'node:fs/promises'
import path from 'node:path'
import type { LocalRepository } from '../../../shared/bridge/repos.ts'
import type { LocalMission } from '../../../shared/missions.ts'
import { isDirectory } from '../repositories/paths.ts'
import type { RepositoryRegistryService } from '../repositories/registry.ts'
import { isOrchestrationDecisionMission } from '../runners/mission/prompt.ts'
import { isMissionRunId } from './calls.ts'

const ATTACHMENTS = 'guidance-attachments'
const RECENT_MS = 5_000

/** The folder that a runner works in. */
export type WorkingFolder = Pick<LocalRepository, 'id' | 'name' | 'path'>

/** The repositories that the user linked to the mission's project, also those that are not there at the moment. */
const linkedTo = ({ workspaceId, projectId }: LocalMission, repositories: LocalRepository[]) =>
  repositories.filter(({ projectLinks = [] }) =>
    projectLinks.some((link) => link.workspaceId === workspaceId && link.projectId === projectId),
  )

export async function makePrivateFolder(folder: string) {
  await mkdir(folder, { recursive: true, mode: 0o700 })
  // It may have been there with other rights.
  await chmod(folder, 0o700)
}

/** Decides where missions work, and keeps the private folders of those that have no repository. */
export class WorkingFolders {
  private readonly repos: Pick<RepositoryRegistryService, 'list'>
  private readonly isolatedMissionWorkspaceRoot: string

  constructor(repos: Pick<RepositoryRegistryService, 'list'>, isolatedRoot: string) {
    this.repos = repos
    this.isolatedMissionWorkspaceRoot = isolatedRoot
  }

  /**
   * The repository that is linked to the mission's project, else one with the project's GitHub remote. Nothing when the
   * project has a repository that is not on this computer, or not there at the moment.
   */
  async findRepositoryForMission(mission: LocalMission): Promise<WorkingFolder | undefined> {
    if (isOrchestrationDecisionMission(mission)) return this.isolated(mission)
    const repositories = await this.repos.list({ maxAgeMs: RECENT_MS })
    const linked = linkedTo(mission, repositories)
    const gitHubName = mission.project.githubRepoFullName?.toLowerCase()
    if (!linked.length && !gitHubName) return this.isolated(mission)
    const suitable = linked.length
      ? linked
      : repositories.filter(({ git }) => gitHubName && git.githubFullNames.includes(gitHubName))
    const found = suitable.find(({ exists }) => exists)
    // The answer may be some seconds old.
    return found && (await isDirectory(found.path)) ? found : undefined
  }

  async whyNone(mission: LocalMission): Promise<string> {
    const [missing] = linkedTo(mission, await this.repos.list({ maxAgeMs: RECENT_MS }))
    return missing
      ? `The local repository "${missing.name}", which is linked to this Quillon project, is missing on this computer.`
      : 'No authorized local repository is linked to this Quillon project.'
  }

  /** Research and documents need no checkout; an interrupted run finds its folder again. */
  private async isolated({ id }: LocalMission): Promise<WorkingFolder> {
    const folder = path.join(this.isolatedMissionWorkspaceRoot, id)
    await makePrivateFolder(folder)
    return { id: `isolated-${id}`, name: 'Isolated Quillon mission workspace', path: folder }
  }

  /** What stands here is removed whole, also for an id that comes from the file of earlier runs. */
  attachments(missionRunId: string): string {
    if (!isMissionRunId(missionRunId)) throw new Error('Invalid missionRunId.')
    return path.join(this.isolatedMissionWorkspaceRoot, ATTACHMENTS, missionRunId)
  }

  async removeAttachments(missionRunId: string) {
    await rm(this.attachments(missionRunId), { recursive: true, force: true })
  }

  /**
   * Removes the private folders in which nothing was made; what stands in the others is the user's. Attachments are copies,
   * which every run fetches anew.
   */
  async sweep() {
    await rm(path.join(this.isolatedMissionWorkspaceRoot, ATTACHMENTS), { recursive: true, force: true })
    const names = await readdir(this.isolatedMissionWorkspaceRoot).catch(() => [])
    await Promise.allSettled(names.map((name) => rmdir(path.join(this.isolatedMissionWorkspaceRoot, name))))
  }
}
