import type { ChildProcess } from 'node:child_process'
import { terminateLocalRunnerProcess } from './terminate.ts'

/** Why a run was stopped, or nothing while it was not. */
export function localRunnerAbortError(signal: AbortSignal | undefined): Error | undefined {
  if (!signal?.aborted) return undefined
  return signal.reason instanceof Error && signal.reason.name !== 'AbortError'
    ? signal.reason
    : new Error('Local runner was stopped before it completed.')
}

/** Ends the process tree when the signal fires, and at most once however many ask for it. */
export function bindAbortToLocalRunnerProcess(child: ChildProcess, signal: AbortSignal | undefined) {
  let termination: Promise<void> | undefined
  const terminate = () => (termination ??= terminateLocalRunnerProcess(child))
  const onAbort = () => void terminate()
  if (signal?.aborted) onAbort()
  else signal?.addEventListener('abort', onAbort, { once: true })
  return { terminate, unbind: () => signal?.removeEventListener('abort', onAbort) }
}
