/*
 * Starts the cloud from environment variables and reports its addresses on the console and to a
 * parent process; if the start fails, it exits with code 1.
 */
import { startCloud } from './server/server.ts'

const { PORT, WEB_PORT, WEB_ROOT, WEB_URL, SCENARIO } = process.env
const { url, webUrl } = await startCloud({
  port: Number(PORT ?? 3002),
  ...(WEB_ROOT ? { webRoot: WEB_ROOT, webPort: Number(WEB_PORT ?? 5173) } : {}),
  ...(WEB_URL ? { webUrl: WEB_URL } : {}),
  ...(SCENARIO ? { scenario: SCENARIO } : {}),
}).catch((error: Error) => {
  console.error(`[cloud] ${error.message}`)
  process.exit(1)
})
console.log(`[cloud] ${url}${webUrl ? `, web pages on ${webUrl}` : ''}`)
// The send function exists only when a parent opened a message channel, hence the optional call.
process.send?.({ url, webUrl })
// Whoever started the cloud is gone: the port is freed with it.
process.on('disconnect', () => process.exit(0))
