import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { createRoot } from 'react-dom/client'
import { HashRouter } from 'react-router'
import { AuthProvider } from './contexts/auth.tsx'
import { registerFeatures, type Feature } from './core/features.ts'
import { i18nReady } from './core/i18n.ts'
import './page.css'
import { createRouteTable } from './routes.tsx'

// Adding a folder is all that it takes to add a feature.
const found = import.meta.glob<Feature>('./features/*/index.ts', { eager: true, import: 'default' })
registerFeatures(Object.values(found))

const queries = new QueryClient({
  defaultOptions: { queries: { retry: false, refetchOnWindowFocus: false }, mutations: { retry: false } },
})
const RouteTable = createRouteTable()

await i18nReady.catch(() => {})
createRoot(document.getElementById('root')!).render(
  <HashRouter>
    <QueryClientProvider client={queries}>
      <AuthProvider>
        <RouteTable />
      </AuthProvider>
    </QueryClientProvider>
  </HashRouter>,
)
