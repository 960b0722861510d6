// For the development server: what keeps a page alive, with all that was typed, while its sources change.
import type { EnvironmentModuleNode, Plugin } from 'vite'

const TABLE = /\/renderer\/locales\/(en|fr)\/.+\.ts$/

const takeOver = (language: string) => `
import.meta.hot?.accept(async (changed) => {
  if (!changed) return
  const { i18n } = await import('/core/i18n.ts')
  i18n.addResourceBundle('${language}', 'translation', changed.default, true, true)
  i18n.emit('languageChanged', i18n.language)
})`

/** A changed text shows at once. By itself it would load the whole page anew. */
const liveTexts: Plugin = {
  name: 'live-texts',
  transform(code, id) {
    const language = TABLE.exec(id.split('?')[0]!)?.[1]
    return language ? { code: code + takeOver(language), map: null } : undefined
  },
}

/** The modules that run again because one has changed: all that use it, up to those which take the change over. */
function runsAgain(changed: EnvironmentModuleNode) {
  const again = new Set([changed])
  for (const module of again)
    if (!module.isSelfAccepting)
      for (const importer of module.importers) if (!importer.acceptedHmrDeps.has(module)) again.add(importer)
  return again
}

/**
 * Vite gives a new address to every module above a changed one, also to those that don't run again. The next change
 * then loads them a second time, and their contexts and stores exist twice ("useAuth must be used within …").
 */
const singleModules: Plugin = {
  name: 'single-modules',
  configureServer({ environments }) {
    const graph = environments.client.moduleGraph
    const invalidate = graph.invalidateModule
    let before: Map<EnvironmentModuleNode, number> | undefined
    graph.invalidateModule = function (...call) {
      const [module, , timestamp, isHot] = call
      if (before || !isHot || timestamp === undefined) {
        if (before && !before.has(module)) before.set(module, module.lastHMRTimestamp)
        return invalidate.apply(this, call)
      }
      before = new Map([[module, module.lastHMRTimestamp]])
      invalidate.apply(this, call)
      for (const [above, address] of before) above.lastHMRTimestamp = address
      for (const again of runsAgain(module)) again.lastHMRTimestamp = timestamp
      before = undefined
    }
  },
}

const hooksIn = (code: string) => code.match(/\buse([A-Z]\w*)?(?=[(<])/g)?.join() ?? ''

/**
 * React exchanges a component while it stands, as long as its hooks stay the same. It looks for them only in files with
 * elements: where those of any other file change, the page begins anew. What was typed outlives that.
 */
const hooksOf = new Map<string, string>()
const changedHooks: Plugin = {
  name: 'changed-hooks',
  transform: {
    // As it was written: that is what it will be compared with.
    order: 'pre',
    handler(code, id) {
      if (id.endsWith('.ts')) hooksOf.set(id, hooksIn(code))
    },
  },
  hotUpdate: {
    order: 'pre',
    async handler({ file, read }) {
      const before = hooksOf.get(file)
      if (before === undefined || before === hooksIn(await read())) return undefined
      this.environment.hot.send({ type: 'full-reload' })
      return []
    },
  },
}

export const livePage = [liveTexts, singleModules, changedHooks]
