import { Library } from './components/Library.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  projectId: string
}

/** What a project and its boards have written down, inside the page of the project. */
export default function ProjectDocuments({ orgSlug, wsSlug, projectId }: Props) {
  return <Library key={projectId} {...{ orgSlug, wsSlug, projectId }} />
}
