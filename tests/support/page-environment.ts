import { builtinEnvironments, type Environment } from 'vitest/environments'

const { jsdom } = builtinEnvironments

/** A page of its own for each file of tests, in a process that has loaded jsdom once, and with all that browsers have. */
export default {
  ...jsdom,
  async setupVM(options) {
    const { getVmContext, teardown } = await jsdom.setupVM!(options)
    const page = getVmContext() as Record<string, unknown>
    for (const name of Object.getOwnPropertyNames(globalThis))
      if (!(name in page)) page[name] = (globalThis as unknown as Record<string, unknown>)[name]
    // What streams and encoders of the computer hand over is of its own kind.
    Object.assign(page, { ArrayBuffer, Uint8Array })
    return { getVmContext: () => page, teardown }
  },
} satisfies Environment
