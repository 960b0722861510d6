/*
 * Judges the connection commands of a workspace activation against its hosts and a given moment,
 * and looks up usable models and linked folders. commandsOf first thins the commands to one for
 * each key, then its on method narrows them to one host with the same tests. Nothing is kept
 * between calls, so a later moment needs a new call.
 */
import type { LocalRepository } from '../../../../shared/bridge/repos.ts'
import type { WorkspaceActivation, ActivationConnectionCommand } from '../../../api/activation.ts'

/** Of two commands for the same computer, type and app only the newest counts. */
function newestCommands(commands: readonly ActivationConnectionCommand[]): readonly ActivationConnectionCommand[] {
  // The first command with a key wins, so the list has to arrive newest first.
  const seen = new Set<string>()
  return commands.filter(({ hostId, type, provider = '' }) => {
    const key = `${hostId}/${type}/${provider}`
    return !seen.has(key) && seen.add(key)
  })
}

/** How the commands of the guided set-up stand at a moment. */
export function commandsOf({ desktop }: WorkspaceActivation, now: number) {
  const commands = newestCommands(desktop.connectionCommands)
  // Completion alone isn't enough: the host must also list the app as ready. A host that isn't
  // found confirms nothing.
  const isUnconfirmed = ({ type, status, hostId, provider }: ActivationConnectionCommand) =>
    type === 'connect_local_runner' &&
    status === 'completed' &&
    !desktop.hosts
      .find(({ id }) => id === hostId)
      ?.apps.some((app) => app.provider === provider && app.state === 'ready')
  // An unreadable date parses to NaN, which is not <= now, so that command doesn't count as over.
  const isOver = ({ expiresAt }: ActivationConnectionCommand) => Date.parse(expiresAt) <= now
  const isPending = (command: ActivationConnectionCommand) =>
    command.status === 'queued' || command.status === 'claimed' || (isUnconfirmed(command) && !isOver(command))
  return {
    isAnyPending: commands.some(isPending),
    on(hostId: string) {
      const own = commands.filter((command) => command.hostId === hostId)
      return {
        isPending: own.some(isPending),
        hasLapsedLogin: own.some((command) => isUnconfirmed(command) && isOver(command)),
        failed: own.find(({ status }) => status === 'failed' || status === 'expired'),
      }
    },
  }
}

export const modelKey = ({ provider, value }: { provider: string; value: string }) => `${provider}:${value}`

export const modelsOn = ({ desktop }: WorkspaceActivation, host: string) =>
  desktop.models.filter(({ hosts }) => hosts.some(({ hostId, selectable }) => hostId === host && selectable))

export const folderOf = (repositories: readonly LocalRepository[], workspaceId: string, projectId: string) =>
  repositories.find(
    ({ exists, projectLinks = [] }) =>
      exists && projectLinks.some((link) => link.workspaceId === workspaceId && link.projectId === projectId),
  )
