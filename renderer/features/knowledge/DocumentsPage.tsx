import { Navigate, useLocation, useParams } from 'react-router'
import { useWorkspaceSlugs } from '../../contexts/org-workspace.tsx'

/** Documents of a project once had an address of their own; links to it are still about. */
export default function DocumentsPage() {
  const { id } = useParams()
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const query = new URLSearchParams(useLocation().search)
  if (!id || !orgSlug || !wsSlug) return null
  query.set('view', 'documents')
  return <Navigate replace to={`/o/${orgSlug}/w/${wsSlug}/projects/${encodeURIComponent(id)}?${query}`} />
}
