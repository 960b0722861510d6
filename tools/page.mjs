// How the page is made, for the build and for the development server alike.
import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { root } from './setup.mjs'

/** The packaged page runs no inline script; the development server's page needs one. */
const withoutInlineScripts = (html) => html.replace(/(script-src[^;"]*?)\s+'unsafe-inline'/g, '$1')

/** A development page talks to a cloud of this computer, and says so in its document. */
const statedAddresses = ({ cloud, app }) =>
  `<meta name="quillon-cloud" content="${cloud}" />
    <meta name="quillon-app" content="${app}" />`

/**
 * Takes each icon from its own file. Through the list of all icons, each screen would seem to need those of all others,
 * and load them.
 */
function ownIcons() {
  const folder = path.join(root, 'node_modules', 'lucide-react', 'dist', 'esm')
  const fileOf = new Map()
  const list = readFileSync(path.join(folder, 'lucide-react.mjs'), 'utf8')
  for (const [, names, file] of list.matchAll(/^export \{ (.+) \} from '\.\/(icons\/.+)';$/gm))
    for (const [, name] of names.matchAll(/default as (\w+)/g)) fileOf.set(name, path.join(folder, file))
  const importOf = (specifier) => {
    const [name, own = name] = specifier.split(' as ')
    const file = fileOf.get(name)
    return file ? `import ${own} from ${JSON.stringify(file)};` : `import { ${specifier} } from 'lucide-react';`
  }
  return {
    name: 'own-icons',
    apply: 'build',
    enforce: 'pre',
    transform: {
      filter: { code: "from 'lucide-react'" },
      handler: (code) =>
        code.replace(/import \{([^}]+)\} from 'lucide-react'/g, (_, all) =>
          all
            .split(',')
            .map((specifier) => specifier.trim())
            .filter(Boolean)
            .map(importOf)
            .join(' '),
        ),
    },
  }
}

/** The texts of a feature come in one file for each language, however many hold them here. */
function textsByFolder() {
  const locales = path.join(root, 'renderer', 'locales')
  const named = `\0${locales}${path.sep}`
  return {
    name: 'texts-by-folder',
    apply: 'build',
    resolveId: (id) => (id.startsWith(named) ? id : undefined),
    transform: {
      filter: { id: /[\\/]locales[\\/]folders\.ts$/ },
      handler() {
        const folders = readdirSync(locales, { withFileTypes: true })
          .filter((language) => language.isDirectory())
          .flatMap(({ name }) =>
            readdirSync(path.join(locales, name), { withFileTypes: true })
              .filter((folder) => folder.isDirectory())
              .map((folder) => `${name}/${folder.name}`),
          )
        const loads = folders.map(
          (folder) => `${JSON.stringify(folder)}: () => import(${JSON.stringify(named + folder)})`,
        )
        return `const folders = { ${loads.join(', ')} }
          export const loadFolder = async (language, folder) => (await folders[language + '/' + folder]?.())?.default ?? {}`
      },
    },
    load(id) {
      if (!id.startsWith(named)) return
      const folder = id.slice(1)
      const files = readdirSync(folder).filter((file) => file.endsWith('.ts'))
      const imports = files.map((file, at) => `import t${at} from ${JSON.stringify(path.join(folder, file))}`)
      return `${imports.join('\n')}\nexport default { ${files.map((_, at) => `...t${at}`).join(', ')} }`
    },
  }
}

/**
 * `kind` is the code that tells whether the page is the desktop's or a browser's. `addresses` gives those of a local
 * cloud and its web pages, or nothing.
 */
export async function pageOptions({ kind, isDevelopment, isServed = false, addresses }) {
  const [{ default: react }, { default: tailwind }, { tsImport }] = await Promise.all([
    import('@vitejs/plugin-react'),
    import('@tailwindcss/vite'),
    import('tsx/esm/api'),
  ])
  const { CLOUD_API_URL } = await tsImport('../shared/addresses.ts', import.meta.url)
  const cloud = new URL(CLOUD_API_URL)
  return {
    root: path.join(root, 'renderer'),
    configFile: false,
    logLevel: 'warn',
    define: {
      __QUILLON_KIND__: kind,
      __QUILLON_VERSION__: JSON.stringify(JSON.parse(readFileSync(path.join(root, 'package.json'), 'utf8')).version),
      // What only developers need (the gallery of controls) falls out of the packaged page.
      __QUILLON_DEVELOPMENT__: JSON.stringify(isDevelopment),
    },
    // For this target the compiler asks for a package, whose place our own cache can take.
    resolve: { alias: { 'react-compiler-runtime': path.join(root, 'renderer', 'core', 'memo-cache.ts') } },
    plugins: [
      ownIcons(),
      textsByFolder(),
      react({ compiler: { target: '18' } }),
      tailwind(),
      {
        name: 'page-policy',
        transformIndexHtml: (html) => {
          const local = addresses?.()
          return (isServed ? html : withoutInlineScripts(html))
            .replace('%LOCAL_ADDRESSES%', local ? statedAddresses(local) : '')
            .replace('%CLOUD_ORIGINS%', `${cloud.origin} wss://${cloud.host}`)
        },
      },
    ],
  }
}
