/*
 * Reads from the operating system when it was last started and turns that into an id with a
 * platform prefix and an ISO time. Missing or malformed answers throw, so a returned identity is
 * always complete. A stored run is then compared with it, by id where the record has one and
 * otherwise by times.
 */
import { readFile } from 'node:fs/promises'
import { defaultLocalCommandRunner } from '../../programs/run-command.ts'

/** Names one start of the operating system. */
export interface LocalRunnerBootIdentity {
  id: string
  startedAt: string
}

interface BootSources {
  platform?: string
  readText?: (file: string) => Promise<string>
  runCommand?: (executable: string, args: string[]) => Promise<string>
}

const WINDOWS_BOOT_TIME = "(Get-CimInstance Win32_OperatingSystem).LastBootUpTime.ToUniversalTime().ToString('o')"
const MAX_BYTES = 16_384
const BOOT_UUID = /^[0-9a-f]{8}-(?:[0-9a-f]{4}-){3}[0-9a-f]{12}$/

async function runBootMetadataCommand(executable: string, args: string[]): Promise<string> {
  try {
    return (await defaultLocalCommandRunner(executable, args, { timeoutMs: 3_000, maxOutputBytes: MAX_BYTES })).stdout
  } catch {
    throw new Error('Could not read computer restart information.')
  }
}

/** Only the system's own word proves a restart: clocks are set and computers sleep. */
export async function readLocalRunnerBootIdentity({
  platform = process.platform,
  readText = (file) => readFile(file, 'utf8'),
  runCommand = runBootMetadataCommand,
}: BootSources = {}): Promise<LocalRunnerBootIdentity> {
  switch (platform) {
    case 'linux': {
      const [uuid, status] = await Promise.all([readText('/proc/sys/kernel/random/boot_id'), readText('/proc/stat')])
      // Without a btime line this is undefined, which becomes NaN and is refused by parseBootDate.
      const seconds = /^btime\s+(\d+)$/m.exec(status)?.[1]
      return { id: `linux:${parseBootUuid(uuid)}`, startedAt: parseBootDate(Number(seconds) * 1000) }
    }
    case 'darwin': {
      const ask = (name: string) => runCommand('/usr/sbin/sysctl', ['-n', name])
      const [uuid, time] = await Promise.all([ask('kern.bootsessionuuid'), ask('kern.boottime')])
      // The word boundary keeps this from matching inside `usec`. With `sec = 1000, usec = 250000`
      // the sum below is 1000000 + 250 = 1000250 milliseconds.
      const seconds = Number(/\bsec\s*=\s*(\d+)/.exec(time)?.[1])
      const microseconds = Number(/\busec\s*=\s*(\d+)/.exec(time)?.[1] ?? 0)
      return { id: `darwin:${parseBootUuid(uuid)}`, startedAt: parseBootDate(seconds * 1000 + microseconds / 1000) }
    }
    case 'win32': {
      const time = await runCommand('powershell.exe', ['-NoProfile', '-NonInteractive', '-Command', WINDOWS_BOOT_TIME])
      const startedAt = parseBootDate(Date.parse(time.trim()))
      // There is no UUID here, so the start time itself serves as the id.
      return { id: `win32:${startedAt}`, startedAt }
    }
    default:
      throw new Error('Computer restart information is unavailable on this platform.')
  }
}

function parseBootUuid(text: string): string {
  const uuid = text.trim().toLowerCase()
  if (!BOOT_UUID.test(uuid)) throw new Error('Computer restart identity is unavailable.')
  return uuid
}

function parseBootDate(milliseconds: number): string {
  // Written as a negation so that NaN is caught too, since every comparison with NaN is false.
  if (!(milliseconds > 0 && Number.isFinite(milliseconds))) throw new Error('Computer restart time is unavailable.')
  return new Date(milliseconds).toISOString()
}

const BOOT_TIME_TOLERANCE_MS = 60_000

const isKnownBootId = (id: string) => {
  const [platform = ''] = id.split(':')
  // Cut after the first colon only, because the time in a win32 id contains colons itself.
  const rest = id.slice(platform.length + 1)
  return platform === 'win32' ? !Number.isNaN(Date.parse(rest)) : BOOT_UUID.test(rest)
}

/**
 * Whether the computer was restarted since a run began, so that none of its processes can still live. An identity that
 * could not be read proves nothing; records of earlier versions have only times.
 */
export function wasExecutionFromPreviousBoot(
  run: { startedAt?: string; localRunnerBootId?: string | null; localRunnerBootStartedAt?: string },
  boot: LocalRunnerBootIdentity,
): boolean {
  const { localRunnerBootId: id, localRunnerBootStartedAt: bootStartedAt } = run
  if (id === null) return false
  if (id !== undefined) {
    // The colon is kept in the prefix. An id from another platform proves no restart, and neither
    // does a malformed one.
    const platform = boot.id.slice(0, boot.id.indexOf(':') + 1)
    return id.startsWith(platform) && isKnownBootId(id) && id !== boot.id
  }
  // A missing time parses to NaN and so is never long before. For a boot at 10:05:00 the limit is
  // 10:04:00: a run from 10:03:00 counts as earlier, one from 10:04:30 does not.
  const isLongBefore = (time: string | undefined) =>
    Date.parse(time ?? '') < Date.parse(boot.startedAt) - BOOT_TIME_TOLERANCE_MS
  // A recorded boot time close to the present one means the same boot, whatever the start of the
  // run says.
  return isLongBefore(run.startedAt) && (bootStartedAt === undefined || isLongBefore(bootStartedAt))
}
