type AgentClass = new (options: { bodyTimeout: number; headersTimeout: number }) => object

/** An agent's run answers when it has stopped. */
const LONGEST_RUN_MS = 60 * 60_000

/**
 * Node ends a call that says nothing for five minutes, which event streams and the runs of agents may do. Its own
 * client is the only one that offers another limit, and this is where it leaves itself for others to find.
 */
function agentClass(): AgentClass | undefined {
  if (!Headers) return undefined // naming it loads the client
  const place = Object.getOwnPropertySymbols(globalThis).find((symbol) =>
    symbol.description?.startsWith('undici.globalDispatcher'),
  )
  return place && ((globalThis as unknown as Record<symbol, object>)[place]?.constructor as AgentClass)
}

let dispatcher: object | undefined

export function withoutSilenceLimit(init: RequestInit): RequestInit {
  const Agent = dispatcher ? undefined : agentClass()
  if (Agent) dispatcher = new Agent({ bodyTimeout: 0, headersTimeout: LONGEST_RUN_MS })
  return dispatcher ? ({ ...init, dispatcher } as RequestInit) : init
}
