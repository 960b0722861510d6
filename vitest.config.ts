import { readFileSync } from 'node:fs'
import path from 'node:path'
import react from '@vitejs/plugin-react'
import { defineConfig, type Plugin } from 'vitest/config'
import { BaseSequencer, type TestSpecification } from 'vitest/node'

// Importing the `electron` package in plain Node runs its installer; this disarms it for every test.
const env = { ELECTRON_OVERRIDE_DIST_PATH: '/nowhere' }

const typescript = readFileSync(path.join(import.meta.dirname, 'tsconfig.json'), 'utf8')

/** What a compiled module depends on beside its own text, which the cache knows by itself. */
const cacheKeys: Plugin = {
  name: 'cache-keys',
  configureVitest({ experimental_defineCacheKeyGenerator: define }) {
    define(cacheKey)
  },
}
// A list of files grows without a word in the file that asks for it.
const cacheKey = ({ sourceCode }: { sourceCode: string }) =>
  sourceCode.includes('import.meta.glob') ? false : typescript

/** The real coding-agent tools take minutes, and mostly wait: begun last, they would keep everybody waiting. */
class RealToolsFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]) {
    const sorted = await super.sort(files)
    const isReal = ({ moduleId }: TestSpecification) => /[\\/]real-[\w-]+\.test\.ts$/.test(moduleId)
    return [...sorted.filter(isReal), ...sorted.filter((file) => !isReal(file))]
  }
}

export default defineConfig({
  test: {
    experimental: { fsModuleCache: true },
    sequence: { sequencer: RealToolsFirst },
    projects: [
      {
        plugins: [cacheKeys],
        test: {
          name: 'node',
          env,
          include: ['{shared,main,bridge,runtime,cloud,tools}/**/*.test.ts'],
          globalSetup: ['tests/support/temporary.ts'],
          testTimeout: 20_000,
          hookTimeout: 30_000,
        },
      },
      {
        // As in the build: the compiler changes when components work something out.
        plugins: [react({ compiler: { target: '18' } }), cacheKeys],
        // Looking for dependencies would read every page in the folder, those of all builds too, with gigabytes of memory.
        environments: { __vitest_vm__: { optimizeDeps: { noDiscovery: true } } },
        resolve: { alias: { 'react-compiler-runtime': path.join(import.meta.dirname, 'renderer/core/memo-cache.ts') } },
        test: {
          name: 'page',
          env,
          environment: './tests/support/page-environment.ts',
          // One process loads jsdom once for many files, each of which gets a page of its own.
          pool: 'vmForks',
          include: ['renderer/**/*.test.{ts,tsx}'],
          setupFiles: ['tests/support/page-setup.ts'],
          testTimeout: 20_000,
        },
      },
      {
        plugins: [cacheKeys],
        test: {
          name: 'journeys',
          env,
          include: ['tests/app/**/*.test.ts'],
          globalSetup: ['tests/support/temporary.ts', 'tests/support/build.ts'],
          testTimeout: 180_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 10_000 } },
          // A shared machine can stall a browser for longer than any limit that would still catch a fault.
          retry: process.env['CI'] ? 2 : 0,
        },
      },
    ],
  },
})
