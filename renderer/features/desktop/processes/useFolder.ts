import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import type { LocalRepository } from '../../../../shared/bridge/repos.ts'
import { usePlatform } from '../../../contexts/platform.tsx'
import { warnOnFailureReturnEmpty } from '../../../core/warnings.ts'

const PROJECT = /\/projects\/([^/]+)/

/** Where commands run: in the folder of the open project, in another one that was chosen, or in the first. */
export function useFolder(isOpen: boolean) {
  const repos = usePlatform()?.desktop?.repos
  const projectId = PROJECT.exec(useLocation().pathname)?.[1]
  const [folders, setFolders] = useState<readonly LocalRepository[] | null>(null)
  const [chosen, setChosen] = useState<{ id: string; for: string | undefined } | null>(null)
  useEffect(() => {
    if (!isOpen || !repos) return
    let isOver = false
    void repos
      .list()
      .catch(warnOnFailureReturnEmpty('desktop folders list'))
      .then((all) => {
        if (!isOver) setFolders(all.filter(({ exists }) => exists))
      })
    return () => {
      isOver = true
    }
  }, [repos, isOpen])
  const own = folders?.find(({ projectLinks = [] }) => projectLinks.some((link) => link.projectId === projectId))
  // A choice holds as long as the same project is open.
  const wanted = chosen?.for === projectId && folders?.find(({ id }) => id === chosen?.id)
  return {
    folders: folders ?? [],
    /** Until then nothing runs: it could be in another project's folder. */
    isKnown: folders !== null,
    folder: wanted || (own ?? folders?.[0]),
    choose: (id: string) => setChosen({ id, for: projectId }),
  }
}
