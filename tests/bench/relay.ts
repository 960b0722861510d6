/*
 * Sends a large download, single and parallel calls, an event stream and a large upload through
 * the program to a small local server, and times each of them. The server picks its answer by the
 * path of the request, and the page makes the calls through window.quillon after a login that
 * points at this server. The download runs while the memory of the main process is sampled from
 * outside, so it is started first and awaited only afterwards.
 */
import { readFileSync } from 'node:fs'
import { setTimeout as delay } from 'node:timers/promises'
import { Program } from '../support/program.ts'
import { startSmallCloud } from '../support/small-cloud.ts'
import type { Bench, Measurement } from './bench.ts'

const MIB = 1024 * 1024
const UPLOAD_MIB = 49
const DOWNLOAD_MB = 200

/**
 * VmRSS is given in units of 1,024 bytes, so 204,800 becomes 200 MiB. The file exists on Linux
 * only, and a text without that entry gives NaN.
 */
const memoryOf = (pid: number) => Number(/VmRSS:\s+(\d+)/.exec(readFileSync(`/proc/${pid}/status`, 'utf8'))?.[1]) / 1024

/** The most memory that a process has while something goes on, beyond what it had before. */
async function growthDuring(pid: number, work: Promise<unknown>) {
  // The work has already been started by the caller, so the base is what the process holds just
  // after the start.
  const before = memoryOf(pid)
  let most = before
  let isDone = false
  void work.finally(() => (isDone = true))
  while (!isDone) {
    // Samples are about 20 ms apart, so a shorter peak between two of them can be missed.
    most = Math.max(most, memoryOf(pid))
    await delay(20)
  }
  return most - before
}

/** How calls and streams of the page come through the bridge and the relay. */
export default {
  name: 'relay',
  async run() {
    const cloud = await startSmallCloud((request, response) => {
      if (request.url === '/documents/big') {
        const piece = Buffer.alloc(64 * 1024, 7)
        // 200,000,000 / 65,536 is about 3,051.76. The count isn't rounded and the loop runs while
        // it is above zero, so 3,052 pieces go out, 200,015,872 bytes in all.
        let left = (DOWNLOAD_MB * 1e6) / piece.length
        const write = () => {
          // A false from write means that the buffer is full. Going on only after drain keeps the
          // server at the pace of the reader, and since left lives outside the function, the next
          // call continues where this one stopped.
          while (left-- > 0) if (!response.write(piece)) return void response.once('drain', write)
          response.end()
        }
        return write()
      }
      // The answer is never ended, so the stream stays open and only the arrival of its first
      // piece can be timed.
      if (request.url === '/ai/events') return response.write('data: 1\n\n')
      // The end event comes only if the body is read, hence resume. The answer waits for it, so
      // the time of an upload covers the whole body.
      request.resume().once('end', () => response.end('{}'))
    })
    const program = await Program.start()
    const { page } = program
    // The loader of the measurements names the functions that it hands to the page.
    await page.evaluate('globalThis.__name = (work) => work')
    const found: Measurement[] = []
    try {
      await page.evaluate((apiUrl) => window.quillon!.session.login({ apiUrl, email: 'u', password: 'p' }), cloud.url)
      const before = performance.now()
      const download = page.evaluate(
        () =>
          new Promise<number>((done, fail) => {
            let bytes = 0
            window.quillon!.api.stream(
              { path: '/documents/big' },
              {
                onHead() {},
                onChunk: (chunk) => void (bytes += chunk.length),
                onEnd: (error) => (error ? fail(new Error(error)) : done(bytes)),
              },
            )
          }),
      )
      const growth = await growthDuring(program.pid!, download)
      found.push(
        { what: `download of ${DOWNLOAD_MB} MB`, value: performance.now() - before, unit: 'ms' },
        { what: 'memory of the main process meanwhile', value: growth, unit: 'MiB more' },
      )
      // Awaiting the download here also raises an error that ended it. A total of up to one piece
      // below 200 MB is still accepted.
      if ((await download) < DOWNLOAD_MB * 1e6 - 64 * 1024) throw new Error('The download is not whole.')
      const times = await page.evaluate(async (uploadBytes) => {
        const { api } = window.quillon!
        const timed = async (work: () => Promise<unknown>) => {
          const before = performance.now()
          await work()
          return performance.now() - before
        }
        const call = () => api.fetch({ path: '/orgs' })
        // One call goes ahead untimed, so that the costs of the very first don't count.
        await call()
        const one = await timed(call)
        const sixty = await timed(() => Promise.all(Array.from({ length: 60 }, call)))
        const firstByte = await timed(
          () =>
            new Promise<void>((done) => {
              const stream = api.stream({ path: '/ai/events' }, { onHead() {}, onChunk: () => done(), onEnd() {} })
              void stream
            }),
        )
        // Base64 turns 3 bytes into 4 characters: 51,380,224 bytes make 17,126,742 groups, or
        // 68,506,968 characters. The text is built before the clock starts.
        const base64 = 'A'.repeat(Math.ceil(uploadBytes / 3) * 4)
        const body = { kind: 'base64' as const, base64 }
        const upload = await timed(() => api.fetch({ path: '/media-assets', method: 'POST', body }))
        return { one, sixty, firstByte, upload }
      }, UPLOAD_MIB * MIB)
      found.push(
        { what: 'one call', value: times.one, unit: 'ms' },
        { what: '60 calls at once', value: times.sixty, unit: 'ms' },
        { what: 'first byte of an event stream', value: times.firstByte, unit: 'ms' },
        { what: `upload of ${UPLOAD_MIB} MiB`, value: times.upload, unit: 'ms' },
      )
      return found
    } finally {
      // The event stream is still open at this point, so the program that holds it goes before the
      // server.
      await program.dispose()
      cloud.close()
    }
  },
} satisfies Bench
