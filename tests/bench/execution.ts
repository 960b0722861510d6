import { mkdtempSync, rmSync, statSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { ExecutionFile, type RecordUpdate } from '../../main/services/execution/file.ts'
import { KeptOutput } from '../../main/services/processes/kept-output.ts'
import type { Bench } from './bench.ts'

const RECORDS = 100
const EVENTS = 1_000
const OUTPUT_MB = 200

const text = (length: number) => 'Changed a file, then looked at it again. '.repeat(length / 41)

/** A finished run with as much to say as a run may have. */
const fullRecord = (): RecordUpdate => ({
  status: 'completed',
  summary: text(8_000),
  diffSummary: text(8_000),
  lastEventSummary: text(1_200),
  completionPayload: {
    summary: text(8_000),
    diffSummary: text(8_000),
    filesChanged: Array.from({ length: 200 }, (_, at) => `modified src/area/part-${at}/file.ts`),
    verification: { status: 'passed', summary: text(2_000) },
    remainingWork: [],
    resolutionStatus: 'done',
    objectiveMet: true,
    completedSubtaskIds: [],
    completedChecklistItemIds: [],
    outputVariables: { report: text(8_000) },
  },
})

async function timed(work: () => unknown) {
  const before = performance.now()
  await work()
  return performance.now() - before
}

/** The file of local execution when it is full, and the output that commands print. */
export default {
  name: 'execution',
  async run() {
    const folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-bench-'))
    try {
      const filePath = path.join(folder, 'local-execution.json')
      const file = new ExecutionFile(filePath)
      for (let at = 0; at < RECORDS; at++) await file.recordExecution(`run-${at}`, fullRecord())
      const write = await timed(() => file.recordExecution('run-50', { status: 'completed' }))
      const read = await timed(() => file.records())
      const progress = await timed(() => {
        for (let at = 0; at < EVENTS; at++) file.reportProgress('run-1', `line ${at}`)
      })

      const output = new KeptOutput()
      const piece = text(1_024)
      const print = await timed(() => {
        for (let at = 0; at < OUTPUT_MB * 1_000; at++) output.append(piece)
      })
      return [
        { what: `size of the file with ${RECORDS} full runs`, value: statSync(filePath).size / 1e6, unit: 'MB' },
        { what: 'change one of them', value: write, unit: 'ms' },
        { what: 'read them for the page', value: read, unit: 'ms', bar: 50 },
        { what: `take ${EVENTS} lines of progress`, value: progress, unit: 'ms', bar: 10 },
        { what: `keep the end of ${OUTPUT_MB} MB of output`, value: print, unit: 'ms', bar: 500 },
      ]
    } finally {
      rmSync(folder, { recursive: true, force: true })
    }
  },
} satisfies Bench
