import { createContext, use, useEffect, useEffectEvent } from 'react'
import { useProjectMembers } from '../../projects/public.ts'

type Desk = ReturnType<typeof useProjectMembers>

/** Shared by the list of members and the details above it: what fails in one is told in the other. */
export const MembersDesk = createContext<Desk | null>(null)

export function useMembersDesk(isOpen: boolean): Desk {
  const desk = useProjectMembers(isOpen)
  const clear = useEffectEvent(() => {
    desk.setEmail('')
    desk.setError('')
  })
  useEffect(() => (isOpen ? () => clear() : undefined), [isOpen])
  return desk
}

export const useMembers = (): Desk => use(MembersDesk)!
