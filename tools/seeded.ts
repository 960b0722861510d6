// What the seeded workspaces hold: each family of records with its count, and the empty ones by name.
import { startCloud } from '../cloud/server/server.ts'

const [scenario = 'workspace'] = process.argv.slice(2)
const server = await startCloud({ scenario })
const counts = Object.entries(server.cloud.counts()).toSorted(([a], [b]) => a.localeCompare(b))
const width = Math.max(...counts.map(([name]) => name.length))
for (const [name, count] of counts) console.log(name.padEnd(width), String(count).padStart(6))
await server.close()
