/*
 * Finds the programs that can start the LM Studio and Ollama servers, and starts nothing itself:
 * each search yields a path and arguments for a caller to launch. The two searches keep separate
 * caches, so what one finds says nothing of the other. A search without a result still resolves,
 * with empty `args` and no `executablePath`, and callers take that absence to mean that the server
 * cannot be started.
 */
import path from 'node:path'
import type { Computer } from '../../../programs/computer.ts'
import { resolveLocalCommand, type ResolvedLocalCommand } from '../../../programs/resolve.ts'
import { RunnerDiscoveryCache } from '../locations/discovery-cache.ts'
import { findMacApplicationsByBundleId } from '../locations/mac-applications.ts'

const OLLAMA_BUNDLE_IDS = ['com.electron.ollama']
const OLLAMA_APPLICATION = '/Applications/Ollama.app'

interface Launcher {
  /** Of which a change makes the search begin anew. */
  executablePath?: string
  args: string[]
  command?: ResolvedLocalCommand
  version?: string
}

/** The programs that start the model servers. The search may open a login shell, so it is remembered. */
export class Launchers {
  private readonly computer: Computer
  private readonly lms = new RunnerDiscoveryCache<Launcher>()
  private readonly ollama = new RunnerDiscoveryCache<Launcher>()

  constructor(computer: Computer) {
    this.computer = computer
  }

  retryMisses() {
    this.lms.retryMisses()
    this.ollama.retryMisses()
  }

  /** LM Studio's own command. */
  resolveLms(): Promise<Launcher> {
    return this.lms.get(async () => {
      const command = await resolveLocalCommand([{ command: 'lms' }], this.computer)
      if (!command) return { args: [] }
      const { executablePath, argsPrefix } = command
      const { run, env } = this.computer
      // A `--version` that fails or takes too long costs only the version; the launcher is still
      // returned.
      const output = await run(executablePath, [...argsPrefix, '--version'], { timeoutMs: 3_000, env }).catch(
        () => null,
      )
      // Trimming comes before the split, so a version printed only to stderr still ends up on the
      // first line. With no output at all the empty text becomes undefined.
      const version = `${output?.stdout ?? ''}\n${output?.stderr ?? ''}`.trim().split('\n')[0]!.trim() || undefined
      return { command, executablePath, args: [...argsPrefix, 'server', 'start'], version }
    })
  }

  /** On macOS the application, which then stays in the background. */
  findOllamaLauncher(): Promise<Launcher> {
    return this.ollama.get(async () => {
      const { platform, exists, env } = this.computer
      if (platform === 'darwin') {
        const [found] = await findMacApplicationsByBundleId(OLLAMA_BUNDLE_IDS, this.computer)
        // The fixed path is tested only when the search by bundle id found nothing.
        const application = found ?? ((await exists(OLLAMA_APPLICATION)) ? OLLAMA_APPLICATION : undefined)
        if (application) return { executablePath: '/usr/bin/open', args: ['-g', '-a', application] }
      }
      // Without this variable the Windows path is left out of the candidates.
      const local = env['LOCALAPPDATA']
      const knownPaths = [
        `${OLLAMA_APPLICATION}/Contents/Resources/ollama`,
        ...(local ? [path.join(local, 'Programs', 'Ollama', 'ollama.exe')] : []),
      ]
      const command = await resolveLocalCommand([{ command: 'ollama', knownPaths }], this.computer)
      return command ? { executablePath: command.executablePath, args: [...command.argsPrefix, 'serve'] } : { args: [] }
    })
  }
}
