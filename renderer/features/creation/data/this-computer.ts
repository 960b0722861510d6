import { useQuery } from '@tanstack/react-query'
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import { handOverWorkspace } from '../../desktop/public.ts'

export interface Place {
  orgSlug: string
  wsSlug: string
  /** Not known before the workspace is. */
  workspaceId: string | undefined
}

/** The id under which this computer serves the open workspace; null while it serves another. */
export async function servedWorkspace(desktop: QuillonBridge, { orgSlug, wsSlug, workspaceId }: Place) {
  const { selectedWorkspace: served } = await (workspaceId
    ? handOverWorkspace(desktop, workspaceId)
    : desktop.session.get())
  return served?.orgSlug === orgSlug && served.slug === wsSlug ? served.id : null
}

/** The repositories of this computer, and the workspace that it works for. */
export function useThisComputer(desktop: QuillonBridge | null, place: Place) {
  const { data: repositories = [] } = useQuery({
    queryKey: ['local-repositories'],
    queryFn: () => desktop!.repos.list(),
    enabled: desktop !== null,
  })
  const { data: workspaceId = null } = useQuery({
    queryKey: ['served-workspace', place.orgSlug, place.wsSlug, place.workspaceId],
    queryFn: () => servedWorkspace(desktop!, place),
    enabled: desktop !== null,
  })
  return { repositories, workspaceId }
}

/** What the clone of the chosen repository carries for agents. */
export function useCloneConfig(desktop: QuillonBridge | null, repositoryId: string | undefined) {
  const { data } = useQuery({
    queryKey: ['clone-config', repositoryId],
    queryFn: () => desktop!.repos.inspect(repositoryId!),
    enabled: desktop !== null && repositoryId !== undefined,
  })
  return data?.agentConfig
}
