/*
 * Starts shell commands as child processes and holds their state and output in memory, in one map
 * by id. `run` and `restart` both end in `launch`, which checks the command, chooses a repository,
 * tracks a record and spawns the child; the child's events then update that record and tell the
 * listeners. A call that names a workspace reaches only the commands and repositories linked to
 * it, one without a workspace reaches all. After `dispose` nothing can be started.
 */
import { type ChildProcess, spawn } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { StringDecoder } from 'node:string_decoder'
import type { ProcessSnapshot, ProcessStatus } from '../../../shared/bridge/processes.ts'
import type { LocalRepository } from '../../../shared/bridge/repos.ts'
import type { RepositoryRegistryService } from '../repositories/registry.ts'
import { terminateLocalRunnerProcess } from '../../programs/terminate.ts'
import { agentCommandEnvironment } from './agent-environment.ts'
import { classifyCommand } from './command-gate.ts'
import { KeptOutput } from './kept-output.ts'

const MAX_TRACKED = 40
/**
 * Applies to output only: a start, a stop or an end is told at once.
 */
const CHANGE_THROTTLE_MS = 350
const KILL_GRACE_MS = 4_000
const QUIT_GRACE_MS = 500
/** A command starts at once when the repositories were examined just now. */
const RECENT_MS = 10_000

type Starter = ProcessSnapshot['startedBy']

export interface RunCommand {
  command: string
  repoId?: string | undefined
  /**
   * Anything but `agent`, also nothing at all, counts as the user.
   */
  startedBy?: Starter
  /** A person has allowed this agent's command. */
  approved?: boolean
  /** Once it fires, nothing starts any more. */
  signal?: AbortSignal
}

interface TrackedCommand extends Omit<ProcessSnapshot, 'outputTail'> {
  /** Started for an agent at first: whoever restarts it, it gets no secrets. */
  isConfined: boolean
  /**
   * Set from the spawn until `close`. `end` goes by this and not by the status, so a second stop
   * still waits for a child that is marked killed but not yet gone.
   */
  child: ChildProcess | undefined
  output: KeptOutput
}

const now = () => new Date().toISOString()

/**
 * Leaves out what is internal, and gives the end of the output in place of the whole.
 */
const toSnapshot = ({ child: _, output, isConfined: _isConfined, ...command }: TrackedCommand): ProcessSnapshot => ({
  ...command,
  outputTail: output.tail(),
})

const isLinked = ({ projectLinks = [] }: LocalRepository, workspaceId: string) =>
  projectLinks.some((link) => link.workspaceId === workspaceId)

/** Runs commands in registered repositories, for the user and, within limits, for agents of a workspace. */
export class ProcessManagerService {
  private readonly registry: Pick<RepositoryRegistryService, 'list' | 'stored'>
  /** In the order in which they were started. */
  private readonly commands = new Map<string, TrackedCommand>()
  private readonly listeners = new Set<(processes: ProcessSnapshot[]) => void>()
  private broadcast: NodeJS.Timeout | undefined
  private isDisposed = false

  constructor(registry: Pick<RepositoryRegistryService, 'list' | 'stored'>) {
    this.registry = registry
  }

  /** Starts a command. An agent names its workspace and reaches only the repositories of that workspace's projects. */
  run(input: RunCommand, workspaceId?: string): Promise<ProcessSnapshot> {
    return this.launch(input, workspaceId, input.startedBy === 'agent')
  }

  private async launch(input: RunCommand, workspaceId: string | undefined, isConfined: boolean) {
    const command = input.command.trim()
    if (!command) throw new Error('A command is required.')
    const startedBy = input.startedBy === 'agent' ? 'agent' : 'user'
    // The user's commands are classified too: the verdict does not limit them, but an agent's
    // later restart relies on it.
    const { allowed } = classifyCommand(command)
    if (startedBy === 'agent') assertMayRun(allowed, input.approved)
    const repository = await this.chooseRepository(input.repoId, workspaceId)
    // Checked after the wait for the registry, since a sign-out or a quit may come in the
    // meantime. From here to the spawn nothing waits, so neither can slip in between.
    input.signal?.throwIfAborted()
    if (this.isDisposed) throw new Error('Quillon is closing.')
    const tracked: TrackedCommand = {
      id: randomUUID(),
      command,
      cwd: repository.path,
      repoId: repository.id,
      repoName: repository.name,
      pid: null,
      status: 'running',
      exitCode: null,
      startedAt: now(),
      endedAt: null,
      allowlisted: allowed,
      startedBy,
      isConfined,
      child: undefined,
      output: new KeptOutput(),
    }
    this.track(tracked)
    this.start(tracked)
    this.notify()
    return toSnapshot(tracked)
  }

  list(): ProcessSnapshot[] {
    return [...this.commands.values()].map(toSnapshot)
  }

  async listInWorkspace(workspaceId: string): Promise<ProcessSnapshot[]> {
    const reachable = await this.repositoriesOf(workspaceId)
    return this.list().filter(({ repoId }) => reachable.has(repoId))
  }

  output(id: string): { id: string; output: string } {
    return { id, output: this.commands.get(id)?.output.text() ?? '' }
  }

  /** Ends a command with everything that it started; one that has ended stays as it is. */
  async stop(id: string, workspaceId?: string): Promise<ProcessSnapshot> {
    const command = await this.find(id, workspaceId)
    await this.end(command, KILL_GRACE_MS)
    return toSnapshot(command)
  }

  /** Runs the same command line again, as a new command. */
  async restart(
    id: string,
    caller: Pick<RunCommand, 'startedBy' | 'approved' | 'signal'> = {},
    workspaceId?: string,
  ): Promise<ProcessSnapshot> {
    const previous = await this.find(id, workspaceId)
    // Without a caller the earlier starter counts again, so an agent's command still needs its
    // approval.
    const startedBy = caller.startedBy ?? previous.startedBy
    // Refused before anything is stopped.
    if (startedBy === 'agent') assertMayRun(previous.allowlisted, caller.approved)
    await this.end(previous, KILL_GRACE_MS)
    const { command, repoId, isConfined } = previous
    // Confinement can be gained but not lost: an agent that restarts a user's command gets it
    // confined, and a user who restarts an agent's leaves it so.
    return this.launch({ ...caller, command, repoId, startedBy }, workspaceId, isConfined || startedBy === 'agent')
  }

  /** For a sign-out: what agents did and read is no business of the next account. The user's own commands keep running. */
  async stopAgentProcesses() {
    const agents = [...this.commands.values()].filter(({ startedBy }) => startedBy === 'agent')
    await Promise.all(agents.map((command) => this.end(command, KILL_GRACE_MS)))
    // Removed only once they have ended, together with those that had ended before.
    for (const { id } of agents) this.commands.delete(id)
    this.notify()
  }

  /** Hears the whole list at each change; returns the function that ends this. */
  onChange(listener: (processes: ProcessSnapshot[]) => void): () => void {
    this.listeners.add(listener)
    return () => {
      this.listeners.delete(listener)
    }
  }

  async dispose() {
    // Set before anything waits, so that a launch still waiting for the registry fails instead of
    // leaving a child that nobody ends.
    this.isDisposed = true
    this.listeners.clear()
    await Promise.all([...this.commands.values()].map((command) => this.end(command, QUIT_GRACE_MS)))
    // Cleared after the ends, because output that arrives during the grace time can set the timer
    // anew.
    clearTimeout(this.broadcast)
    this.commands.clear()
  }

  private async chooseRepository(id: string | undefined, workspaceId: string | undefined): Promise<LocalRepository> {
    const repositories = (await this.registry.list({ maxAgeMs: RECENT_MS })).filter(
      (repository) => repository.exists && (workspaceId === undefined || isLinked(repository, workspaceId)),
    )
    const [first] = repositories
    if (!first)
      throw new Error(
        workspaceId === undefined
          ? 'No linked repository is available to run commands in.'
          : "No repository linked to one of this workspace's projects is available to run commands in.",
      )
    // Searched among the filtered repositories: an id from another workspace fails just as an
    // unknown one does.
    const chosen = id === undefined ? first : repositories.find((repository) => repository.id === id)
    if (!chosen) throw new Error('The requested repository is not linked.')
    return chosen
  }

  private async repositoriesOf(workspaceId: string): Promise<Set<string>> {
    // Does not ask whether the folder still exists, so its commands can be listed and stopped even
    // when it is gone.
    const repositories = await this.registry.stored()
    return new Set(repositories.filter((repository) => isLinked(repository, workspaceId)).map(({ id }) => id))
  }

  private async find(id: string, workspaceId: string | undefined): Promise<TrackedCommand> {
    const command = this.commands.get(id)
    const isReachable =
      command && (workspaceId === undefined || (await this.repositoriesOf(workspaceId)).has(command.repoId))
    // The same message for an unknown id and for one of another workspace, so the caller does not
    // learn that it exists.
    if (!isReachable) throw new Error('Process not found.')
    return command
  }

  private start(command: TrackedCommand) {
    let child: ChildProcess
    try {
      child = spawn(command.command, {
        shell: true,
        cwd: command.cwd,
        env: command.isConfined ? agentCommandEnvironment() : process.env,
        stdio: ['ignore', 'pipe', 'pipe'],
        windowsHide: true,
        // A group of its own, so that a stop reaches everything that the command started.
        detached: process.platform !== 'win32',
      })
    } catch (error) {
      // `child` stays undefined here, so a later stop has nothing to wait for; `launch` tells the
      // listeners.
      this.settle(command, 'failed')
      command.output.append(`Failed to start: ${(error as Error).message}\n`)
      return
    }
    command.child = child
    command.pid = child.pid ?? null
    for (const stream of [child.stdout!, child.stderr!]) {
      // One for each stream: it holds back the bytes of an unfinished character until the next
      // piece, and a shared one would mix the two streams.
      const decoder = new StringDecoder('utf8')
      stream.on('data', (bytes: Buffer) => {
        command.output.append(decoder.write(bytes))
        this.notifySoon()
      })
    }
    // Node throws an `error` event that nobody listens to, which would bring down this process.
    child.once('error', (error) => {
      command.output.append(`\n[error] ${error.message}\n`)
      this.settle(command, 'failed')
      this.notify()
    })
    // `close` comes after both streams have ended, unlike `exit`, so the last output is already
    // kept. A signal gives the code `null`, which counts as failed.
    child.once('close', (code) => {
      command.child = undefined
      command.exitCode = code
      this.settle(command, code === 0 ? 'exited' : 'failed')
      this.notify()
    })
  }

  /** The first end counts: a command that was stopped stays so whatever its exit code says. */
  private settle(command: TrackedCommand, status: Exclude<ProcessStatus, 'running'>) {
    if (command.status !== 'running') return
    command.status = status
    command.endedAt = now()
  }

  private async end(command: TrackedCommand, graceMs: number) {
    const { child } = command
    if (!child) return
    // Settled before the signal goes out; otherwise `close` would come first and record the stop
    // as a failure.
    this.settle(command, 'killed')
    this.notify()
    await terminateLocalRunnerProcess(child, graceMs)
  }

  private track(command: TrackedCommand) {
    this.commands.set(command.id, command)
    // A map gives its oldest entry first, and deleting during the loop is allowed. With 41
    // tracked, the oldest that has ended goes and the loop stops at 40; the new command is running
    // and so never removes itself.
    for (const { id, status } of this.commands.values()) {
      if (this.commands.size <= MAX_TRACKED) return
      if (status !== 'running') this.commands.delete(id)
    }
  }

  private notify() {
    // This list already holds what the waiting broadcast would have told.
    clearTimeout(this.broadcast)
    this.broadcast = undefined
    if (this.listeners.size === 0) return
    const processes = this.list()
    for (const listener of this.listeners) listener(processes)
  }

  private notifySoon() {
    // Later pieces do not push the timer back, so a command that prints without pause is still
    // reported every 350 ms.
    this.broadcast ??= setTimeout(() => this.notify(), CHANGE_THROTTLE_MS)
  }
}

function assertMayRun(allowed: boolean, approved: boolean | undefined) {
  if (!allowed && approved !== true) throw new Error('This command needs approval before an agent can run it.')
}
