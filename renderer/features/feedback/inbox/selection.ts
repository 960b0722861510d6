import { useNavigate, useParams } from 'react-router'
import { useOpened } from '../../../contexts/url-state.ts'

/** The open conversation stands in the address: in the path for its author, beside the tab in the administration. */
export function useSelection(admin: boolean) {
  const navigate = useNavigate()
  const { id } = useParams()
  const { value, open, close } = useOpened('feedback')
  return {
    id: (admin ? value : id) || null,
    select(next: string | null) {
      if (!admin) void navigate(next ? `/feedback/${encodeURIComponent(next)}` : '/feedback')
      else if (next) open(next)
      else close()
    },
  }
}
