export interface MissionRunControl {
  signal: AbortSignal
  abort: (reason?: string) => void
  /** Forgets the run; it does not stop it. */
  dispose: () => void
}

interface MissionRun {
  controller: AbortController
  timeout: NodeJS.Timeout
}

/** The one authority that can stop a mission run. The first reason given stays. */
export class MissionRuns {
  private readonly runs = new Map<string, MissionRun>()

  begin(missionRunId: string, timeoutMs: number): MissionRunControl {
    let run = this.runs.get(missionRunId)
    if (!run) {
      const onTimeout = () => this.abort(missionRunId, 'Local mission exceeded its maximum execution time.')
      run = { controller: new AbortController(), timeout: setTimeout(onTimeout, timeoutMs) }
      // The limit of a mission must not hold up the end of the program.
      run.timeout.unref()
      this.runs.set(missionRunId, run)
    }
    return {
      signal: run.controller.signal,
      abort: (reason) => this.abort(missionRunId, reason),
      dispose: () => this.dispose(missionRunId),
    }
  }

  abort(missionRunId: string, reason = 'Local mission was stopped by the user.') {
    const controller = this.runs.get(missionRunId)?.controller
    if (!controller?.signal.aborted) controller?.abort(new Error(reason))
  }

  private dispose(missionRunId: string) {
    clearTimeout(this.runs.get(missionRunId)?.timeout)
    this.runs.delete(missionRunId)
  }
}
