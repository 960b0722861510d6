import { useLocation, useNavigate } from 'react-router'
import { useRouterHistory } from '../../../contexts/url-state.ts'

/** Reads the section that the end of an address names; whatever it doesn't know is the first one. */
export const sectionParser =
  <Id extends string>(ids: readonly [Id, ...Id[]]) =>
  (hash: string): Id => {
    const named = hash.replace(/^#/, '').toLowerCase()
    return ids.find((id) => id === named) ?? ids[0]
  }

/** The open section stands in the address: a link leads to it, and Back to the one before. */
export function useSection<Id extends string>(parse: (hash: string) => Id) {
  const navigate = useNavigate()
  const history = useRouterHistory()
  const open = (id: Id) => {
    const { pathname, search } = history.location
    void navigate({ pathname, search, hash: id })
  }
  return [parse(useLocation().hash), open] as const
}
