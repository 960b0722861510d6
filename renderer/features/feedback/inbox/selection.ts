import { useNavigate, useParams, useSearchParams } from 'react-router'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'

/** The open conversation stands in the address: in the path for its author, beside the tab in the administration. */
export function useSelection(admin: boolean) {
  const navigate = useNavigate()
  const { id } = useParams()
  const [query] = useSearchParams()
  const updateQuery = useUpdateSearchParams()
  return {
    id: (admin ? query.get('feedback') : id) || null,
    select(next: string | null) {
      if (admin) updateQuery((now) => (next ? now.set('feedback', next) : now.delete('feedback')))
      else void navigate(next ? `/feedback/${encodeURIComponent(next)}` : '/feedback')
    },
  }
}
