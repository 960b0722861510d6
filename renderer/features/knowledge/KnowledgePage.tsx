import { useWorkspaceSlugs } from '../../contexts/org-workspace.tsx'
import { Library } from './components/Library.tsx'

/** Everything that a workspace has written down. What is open or typed here belongs to one workspace. */
export default function KnowledgePage() {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  if (!orgSlug || !wsSlug) return null
  return <Library key={`${orgSlug}/${wsSlug}`} orgSlug={orgSlug} wsSlug={wsSlug} />
}
