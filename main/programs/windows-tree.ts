import { execFile, type ChildProcess } from 'node:child_process'
import { homedir } from 'node:os'
import { setTimeout as sleep } from 'node:timers/promises'

const PASSES = 4
const PASS_PAUSE_MS = 25

/** Lists every descendant of one process, also those whose own parent has already gone. */
const WINDOWS_DESCENDANT_SCRIPT = `& {
  param([int]$RootPid)
  $all = Get-CimInstance Win32_Process | Select-Object ProcessId, ParentProcessId
  $seen = @{}
  $found = @()
  $frontier = @($RootPid)
  while ($frontier.Count -gt 0) {
    $next = @($all | Where-Object { $frontier -contains $_.ParentProcessId -and -not $seen.ContainsKey($_.ProcessId) } |
      ForEach-Object { $seen[$_.ProcessId] = $true; $_.ProcessId })
    $found += $next
    $frontier = $next
  }
  [Console]::Out.Write($found -join ',')
}`

/**
 * Windows has no process groups. It keeps the parent's id after the parent has gone, though, so asking again for the
 * children of every process seen so far still finds the orphans.
 */
export async function terminateWindowsProcessTree(
  child: Pick<ChildProcess, 'pid'> & { kill(signal: 'SIGKILL'): unknown },
) {
  const root = child.pid
  if (root === undefined) return
  const tracked = new Set(await listWindowsDescendantPids(root))
  await taskkillWindowsPid(root)
  for (let pass = 0; pass < PASSES; pass++) {
    const found = await Promise.all([root, ...tracked].map(listWindowsDescendantPids))
    for (const pid of found.flat()) tracked.add(pid)
    if (!tracked.size) break
    await Promise.all([...tracked].map(taskkillWindowsPid))
    await sleep(PASS_PAUSE_MS)
  }
  child.kill('SIGKILL')
}

const taskkillWindowsPid = (pid: number) => execFileText('taskkill.exe', ['/pid', String(pid), '/T', '/F'])

async function listWindowsDescendantPids(root: number) {
  const command = `${WINDOWS_DESCENDANT_SCRIPT} -RootPid ${root}`
  const flags = ['-NoLogo', '-NoProfile', '-NonInteractive', '-ExecutionPolicy', 'Bypass', '-Command', command]
  const pids = parseWindowsProcessIds(await execFileText('powershell.exe', flags))
  return pids.filter((pid) => pid !== root && pid !== process.pid)
}

export function parseWindowsProcessIds(text: string): number[] {
  const pids = text.split(/[\s,]+/).map(Number)
  return [...new Set(pids.filter((pid) => Number.isSafeInteger(pid) && pid > 0))]
}

/** What the command printed, whatever became of it. */
function execFileText(file: string, args: string[]): Promise<string> {
  // Windows looks into the working folder first, which may be anybody's repository.
  const options = { cwd: homedir(), windowsHide: true, timeout: 5_000, maxBuffer: 1024 ** 2 }
  return new Promise((resolve) => {
    execFile(file, args, options, (_, stdout) => resolve(stdout))
  })
}
