import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

// Imported before everything else: other modules read the environment while they load. What is set already stays.
const file = fileURLToPath(new URL('../../.env', import.meta.url))
if (existsSync(file)) process.loadEnvFile(file)
