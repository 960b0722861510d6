import { useNavigate } from 'react-router'
import { useRouterHistory } from '../../../contexts/url-state.ts'

/** Leads on from a place that is gone. Whoever has moved on before its end was known stays where they are. */
export function useLeadAway(place: string) {
  const navigate = useNavigate()
  const history = useRouterHistory()
  return async (to: string) => {
    if (`${history.location.pathname}/`.startsWith(`${place}/`)) await navigate(to, { replace: true })
  }
}
