export type ProcessStatus = 'running' | 'exited' | 'failed' | 'killed'

export interface ProcessSnapshot {
  id: string
  command: string
  cwd: string
  repoId: string
  repoName: string
  pid: number | null
  status: ProcessStatus
  exitCode: number | null
  startedAt: string
  endedAt: string | null
  /** Whether an agent may run this command unattended. */
  allowlisted: boolean
  startedBy: 'user' | 'agent'
  outputTail: string
}

export interface ProcessesBridge {
  run(input: { command: string; repoId?: string }): Promise<ProcessSnapshot>
  list(): Promise<ProcessSnapshot[]>
  stop(id: string): Promise<ProcessSnapshot>
  restart(id: string): Promise<ProcessSnapshot>
  output(id: string): Promise<{ id: string; output: string }>
  onChange(listener: (processes: ProcessSnapshot[]) => void): () => void
}
