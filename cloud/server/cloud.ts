import { Faults } from './faults.ts'
import { Realtime } from './realtime.ts'
import { Table } from './table.ts'

/** The fields by which a row names what it belongs to. */
const OWNERS = ['organizationId', 'workspaceId', 'projectId', 'scopeId', 'taskId', 'conversationId'] as const
type AnyRow = { id: string } & { [Field in (typeof OWNERS)[number]]?: unknown }

/** What the stand-in for the cloud knows: rows in memory, seeded by a scenario, gone with the process. */
export class Cloud {
  readonly faults = new Faults()
  readonly realtime = new Realtime()
  /** How long prepared work takes: 0 has tests wait for nothing. */
  pace = 1
  /** Where the page's web build is served: mails and sign-ins lead there. */
  webUrl = ''
  private tables = new Map<string, Table<AnyRow>>()

  /** The rows of one kind. The file that owns them exports a function that names kind and type. */
  table<Row extends { id: string }>(name: string): Table<Row> {
    const table = this.tables.get(name) ?? new Table<AnyRow>()
    this.tables.set(name, table)
    return table as unknown as Table<Row>
  }

  /** Removes an organization or a workspace with all that belongs to it, and to that in turn. */
  removeWhole(id: string) {
    const gone = new Set<unknown>([id])
    const belongs = (row: AnyRow) => gone.has(row.id) || OWNERS.some((field) => gone.has(row[field]))
    for (let known = 0; known < gone.size;) {
      known = gone.size
      for (const table of this.tables.values())
        for (const row of table.filter(belongs)) if (table.remove(row.id)) gone.add(row.id)
    }
  }

  /** How many rows there are of each kind. */
  counts(): Record<string, number> {
    return Object.fromEntries([...this.tables].map(([name, table]) => [name, table.all().length]))
  }

  /** Plays work that a model or a machine would do, behind the caller's back. */
  play(work: () => Promise<void>) {
    work().catch((error: unknown) => console.error('[cloud]', error))
  }

  /** The time that one step of played work takes. The work of a scenario that was replaced never goes on. */
  pause(seconds: number): Promise<void> {
    const { tables } = this
    return new Promise((done) => {
      setTimeout(() => this.tables === tables && done(), seconds * 1000 * this.pace).unref()
    })
  }

  clear() {
    this.tables = new Map()
    this.faults.clear()
  }
}
