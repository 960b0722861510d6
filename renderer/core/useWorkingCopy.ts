import { useEffect, useState } from 'react'
import { meaningOf } from './errors.ts'
import { FORBIDDEN_EVENT } from './session-probe.ts'
import { useStore } from './store.ts'
import { openWorkingCopy, type Stored, type Ways } from './working-copy.ts'

/** A working copy for as long as its screen is there. Another record needs a component of its own. */
export function useWorkingCopy<Text, Revision extends string | number>(
  name: string,
  stored: Stored<Text, Revision>,
  ways: Ways<Text, Revision>,
) {
  const [copy] = useState(() => openWorkingCopy(name, stored, ways))
  useEffect(() => copy.renew(ways))
  useEffect(() => copy.open(), [copy])
  const standing = useStore(copy.standing)
  const { failure } = standing
  useEffect(() => {
    if (failure !== null && meaningOf(failure) === 'refused') window.dispatchEvent(new Event(FORBIDDEN_EVENT))
  }, [failure])
  return { copy, ...standing }
}
