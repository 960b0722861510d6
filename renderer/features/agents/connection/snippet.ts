/**
 * What an outside tool needs to connect as an agent, to be pasted into its settings. `address` is the cloud that the
 * person is signed in to: another one would be handed the token.
 */
export const buildMcpConfigSnippet = (slug: string | null | undefined, token: string | null, address: string) =>
  JSON.stringify(
    {
      mcpServers: {
        [`quillon-${slug || 'agent'}`]: {
          url: `${address}/mcp`,
          headers: { Authorization: `Bearer ${token || '<YOUR_AGENT_TOKEN>'}` },
        },
      },
    },
    null,
    2,
  )
