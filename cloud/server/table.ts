import { randomUUID } from 'node:crypto'

/** The rows of one kind, in the order in which they were added. */
export class Table<Row extends { id: string }> {
  private readonly rows = new Map<string, Row>()
  private readonly groups = new Map<PropertyKey, Map<unknown, Row[]>>()

  all(): Row[] {
    return [...this.rows.values()]
  }
  get(id: string): Row | undefined {
    return this.rows.get(id)
  }
  find(test: (row: Row) => boolean): Row | undefined {
    for (const row of this.rows.values()) if (test(row)) return row
    return undefined
  }
  filter(test: (row: Row) => boolean): Row[] {
    const found: Row[] = []
    for (const row of this.rows.values()) if (test(row)) found.push(row)
    return found
  }
  /** The rows that belong to something, found without looking at all of them. Such a field is set only by `change`. */
  of<Owner extends keyof Row>(owner: Owner, id: Row[Owner]): Row[] {
    const known = this.groups.get(owner)
    if (known) return known.get(id) ?? []
    const groups = new Map<unknown, Row[]>()
    for (const row of this.rows.values()) {
      const group = groups.get(row[owner])
      if (group) group.push(row)
      else groups.set(row[owner], [row])
    }
    this.groups.set(owner, groups)
    return groups.get(id) ?? []
  }
  /** Adds a row, with a new id unless it brings one, and replaces none: two seeds that use one id are a mistake. */
  add(row: Omit<Row, 'id'> & { id?: string }): Row {
    const added = { ...row, id: row.id ?? randomUUID() } as Row
    if (this.rows.has(added.id)) throw new Error(`There is a row ${added.id} already.`)
    this.rows.set(added.id, added)
    this.groups.clear()
    return added
  }
  /** Adds a row in the place of the one that had its id, if there was one. */
  put(row: Row): Row {
    this.rows.delete(row.id)
    return this.add(row)
  }
  change(id: string, fields: Partial<Row>): Row {
    const row = this.rows.get(id)
    if (!row) throw new Error(`There is no row ${id}.`)
    this.groups.clear()
    return Object.assign(row, fields)
  }
  remove(id: string): boolean {
    this.groups.clear()
    return this.rows.delete(id)
  }
}
