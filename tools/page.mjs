// How the page is made, for the build and for the development server alike.
import { readFileSync } from 'node:fs'
import path from 'node:path'
import { root } from './setup.mjs'

/** The packaged page runs no inline script; the development server's page needs one. */
const withoutInlineScripts = (html) => html.replace(/(script-src[^;"]*?)\s+'unsafe-inline'/g, '$1')

/** A development page talks to a cloud of this computer, and says so in its document. */
const statedAddresses = ({ cloud, app }) =>
  `<meta name="quillon-cloud" content="${cloud}" />
    <meta name="quillon-app" content="${app}" />`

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
