/*
 * Queries for a workspace's roles and AI profiles, cached under both slugs so that two workspaces
 * don't share a result.
 */
import { useQuery } from '@tanstack/react-query'
import { listAiProfiles } from '../../../api/ai-config.ts'
import { listRoles } from '../../../api/roles.ts'

export const useAgentRoles = (orgSlug: string, wsSlug: string) =>
  useQuery({ queryKey: ['workspace-roles', orgSlug, wsSlug], queryFn: () => listRoles(orgSlug, wsSlug) })

export const useAiProfiles = (orgSlug: string, wsSlug: string) =>
  useQuery({ queryKey: ['ai-profiles', orgSlug, wsSlug], queryFn: () => listAiProfiles(orgSlug, wsSlug) })
