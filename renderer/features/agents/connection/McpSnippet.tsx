import { useQuery } from '@tanstack/react-query'
import { resolveApiBaseUrl } from '../../../core/bridge.ts'
import { CLOUD_API_BASE_URL } from '../../../core/cloud-address.ts'
import { useText } from '../../../core/i18n.ts'
import { buildMcpConfigSnippet } from './snippet.ts'

/** The settings for an outside tool; empty until the session's cloud is known. */
export function useMcpSnippet(slug: string | null | undefined, token: string | null) {
  const { data: address } = useQuery({
    queryKey: ['session-cloud-address'],
    queryFn: () => resolveApiBaseUrl(CLOUD_API_BASE_URL),
    staleTime: 0,
    gcTime: 0,
  })
  return address ? buildMcpConfigSnippet(slug, token, address) : ''
}

export const McpSnippet = ({ snippet }: { snippet: string }) => {
  const t = useText()
  return (
    <pre
      role="region"
      aria-label={t('agent.label.mcpConfig')}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, and keys must reach it too
      tabIndex={0}
      className="min-h-47 overflow-x-auto rounded-lg border border-line bg-base p-3 font-mono text-xs leading-4.5 select-text"
    >
      {snippet}
    </pre>
  )
}
