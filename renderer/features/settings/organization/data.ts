import { useQuery, useQueryClient } from '@tanstack/react-query'
import {
  listOrganizationMembers,
  listOrganizations,
  type Organization,
  type OrganizationMember,
} from '../../../api/organizations.ts'
import { listOrganizationWorkspaces } from '../../../api/workspaces.ts'
import { useOptionalOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { useLiveList } from '../../../core/live-list.ts'
import { findBySlug } from '../../../core/slug.ts'
import { newestIn } from '../../../ui/forms/change-once.ts'

const ALL = ['organizations']

/** The organization of an address, an older one too, and the way to say that it has changed. */
export function useOrganization(orgSlug: string) {
  const queries = useQueryClient()
  const place = useOptionalOrgWorkspace()
  const { data, error, isFetching, refetch } = useQuery({
    queryKey: ALL,
    queryFn: listOrganizations,
    refetchOnMount: 'always',
  })
  const organization = data && findBySlug(data, orgSlug)
  return {
    organization,
    /** One that was made a moment ago may be missing in an older list. */
    isLoading: !organization && isFetching,
    error,
    retry: refetch,
    change(changed: Partial<Organization> & Pick<Organization, 'id'>) {
      queries.setQueryData<Organization[]>(ALL, (all) =>
        all?.map((one) => (one.id === changed.id ? { ...one, ...changed } : one)),
      )
      void place?.refreshOrgs()
    },
    forget: (id: string) =>
      queries.setQueryData<Organization[]>(ALL, (all) => all?.filter((organization) => organization.id !== id)),
  }
}

// They stay when the organization gets another address.
const membersKey = (id: string) => ['organization-members', id]

export function useOrganizationMembers({ id, slug }: Organization) {
  const load = () => listOrganizationMembers(slug)
  const list = useLiveList<OrganizationMember[]>(membersKey(id))
  return {
    ...useQuery({ queryKey: membersKey(id), queryFn: load, refetchOnMount: 'always' }),
    list,
    /** What the cloud has by now, on the screen too. */
    read: newestIn(list, load),
  }
}

export const useOrganizationWorkspaces = ({ id, slug }: Organization) =>
  useQuery({
    queryKey: ['organization-workspaces', id],
    queryFn: () => listOrganizationWorkspaces(slug),
    refetchOnMount: 'always',
  })
