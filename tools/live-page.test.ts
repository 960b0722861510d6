import { mkdtempSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { createServer } from 'vite'
import { expect, it, vi } from 'vitest'
import { livePage } from './live-page.ts'

it('loads no module a second time that a change leaves alone, and anew what uses the changed one', async () => {
  const root = mkdtempSync(path.join(os.tmpdir(), 'live-page-'))
  const write = (file: string, code: string) => writeFileSync(path.join(root, file), code)
  write('button.js', 'import.meta.hot.accept()')
  write('data.js', 'export const data = 1')
  write('context.js', 'import "./button.js"; export const context = {}')
  write('rows.js', 'export * from "./data.js"')
  write('page.js', 'import "./context.js"; import "./rows.js"; import.meta.hot.accept()')
  const server = await createServer({
    root,
    configFile: false,
    server: { middlewareMode: true, watch: null, ws: false },
    plugins: livePage,
  })
  try {
    const { moduleGraph } = server.environments.client
    const read = async (file: string) => (await server.environments.client.transformRequest(`/${file}`))!.code
    const change = async (file: string) => {
      const [module] = moduleGraph.getModulesByFile(path.join(root, file)) ?? []
      await server.reloadModule((await server.moduleGraph.getModuleByUrl(module!.url))!)
    }
    for (const file of ['page.js', 'context.js', 'rows.js', 'data.js', 'button.js']) await read(file)
    await change('button.js')
    await change('page.js')
    expect(await read('page.js')).toContain('"/context.js"')
    await change('data.js')
    expect(await read('page.js')).toMatch(/"\/rows\.js\?t=\d+"/)
    expect(await read('page.js')).toContain('"/context.js"')
  } finally {
    await server.close()
  }
})

it('begins the page anew where a file without elements changes its hooks, and only there', async () => {
  const root = mkdtempSync(path.join(os.tmpdir(), 'live-page-'))
  const file = path.join(root, 'notes.ts')
  const write = (hooks: string) =>
    writeFileSync(file, `export const useNotes = () => ${hooks}; import.meta.hot.accept()`)
  write('useState<string[]>([])')
  const server = await createServer({
    root,
    configFile: false,
    logLevel: 'silent',
    server: { middlewareMode: true, watch: null, ws: false },
    plugins: livePage,
  })
  try {
    const { client } = server.environments
    const sent = vi.spyOn(client.hot, 'send')
    const change = async (hooks: string) => {
      await client.transformRequest('/notes.ts')
      sent.mockClear()
      write(hooks)
      server.watcher.emit('change', file)
      await vi.waitFor(() => expect(sent).toHaveBeenCalled())
      return sent.mock.lastCall
    }
    expect(await change('useState<string[]>(["a"])')).toMatchObject([{ type: 'update' }])
    expect(await change('[useState<string[]>(["a"]), useRef(0)]')).toMatchObject([{ type: 'full-reload' }])
  } finally {
    await server.close()
  }
})
