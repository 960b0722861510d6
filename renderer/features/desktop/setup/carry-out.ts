import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import type { HostCommand } from '../../../../shared/missions.ts'
import type { LocalRunnerModelCatalog, LocalRunnerProvider } from '../../../../shared/runners.ts'

/** What the cloud asks of the page; everything else in the same queue is for the main process. */
export const DESKTOP_SETUP_COMMAND_TYPES: readonly string[] = [
  'connect_local_runner',
  'refresh_catalog',
  'set_accepts_missions',
]

export type SetupCommandResult = Record<string, unknown>

/** Ends quietly what must not go on: the person signed out, or this computer serves another workspace now. */
export type Check = () => Promise<void>

const isConnected = ({ models }: LocalRunnerModelCatalog, wanted: LocalRunnerProvider) =>
  models.some(({ provider, ready }) => provider === wanted && ready)

async function connect({ localRunners }: QuillonBridge, provider: LocalRunnerProvider, check: Check) {
  // An older program around the page may not have it.
  if (!(localRunners.login as unknown)) throw new Error('Update Quillon Desktop to connect this application.')
  const known = await localRunners.models()
  await check()
  if (isConnected(known, provider)) return { provider, connected: true }
  const login: { started: boolean; message?: string } = await localRunners.login({ provider })
  await check()
  if (!login.started) throw new Error(login.message || 'The application could not start its sign-in.')
  const fresh = await localRunners.models({ forceRefresh: true })
  return { provider, loginStarted: true, connected: isConnected(fresh, provider) }
}

export async function carryOut(
  desktop: QuillonBridge,
  { type, payload }: HostCommand,
  check: Check,
): Promise<SetupCommandResult> {
  if (type === 'connect_local_runner') return connect(desktop, payload?.['provider'] as LocalRunnerProvider, check)
  if (type !== 'set_accepts_missions') return {}
  // Running missions is never switched on by anything but a plain yes.
  const acceptsMissions = payload?.['acceptsMissions'] === true
  await (acceptsMissions ? desktop.localExecution.start() : desktop.localExecution.stop())
  return { acceptsMissions }
}
