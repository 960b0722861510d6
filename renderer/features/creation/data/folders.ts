/*
 * Offers folders to start a project from and turns the one that is picked into a
 * LocalFolderChoice. Discovered folders are listed once the query has answered; until then the
 * registered repositories stand in for them. The system dialog and the list both go through run,
 * which lets one request through at a time and turns errors into text. The result reaches the form
 * through onChoose, as a registered repository or as a fresh selection.
 */
import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import type { QuillonBridge } from '../../../../shared/bridge/contract.ts'
import type {
  DiscoveredProjectFolder,
  LocalFolderInspection,
  LocalFolderSelection,
  LocalRepository,
} from '../../../../shared/bridge/repos.ts'
import type { LocalFolderChoice } from '../logic/form.ts'
import { localRepositoryErrorMessage } from './local-errors.ts'

/**
 * Registered repositories that were not seen yet are sorted and dated by when they were
 * authorized.
 */
const seenAt = ({ lastSeenAt, authorizedAt }: LocalRepository) => lastSeenAt || authorizedAt

/**
 * Gives a registered repository the shape of a discovered folder, so the list can show both alike.
 * The repositoryId is what openRegistered later looks up.
 */
const toCandidate = (repository: LocalRepository): DiscoveredProjectFolder => ({
  candidateId: '',
  path: repository.path,
  name: repository.name,
  tools: ['quillon'],
  lastActiveAt: seenAt(repository) || null,
  repositoryId: repository.id,
  projectLinks: repository.projectLinks ?? [],
})

/** What the registry says of a repository whose folder could not be read just now. */
const toInspection = ({ id, path, name, git, projectLinks = [] }: LocalRepository): LocalFolderInspection => ({
  path,
  name,
  isGitRepository: true,
  isEmpty: false,
  canInitializeGit: false,
  githubFullNames: git.githubFullNames,
  suggestedName: name,
  suggestedDescription: null,
  repositoryId: id,
  projectLinks,
  agentConfig: { items: [], mcpServers: [] },
})

/**
 * A folder that already belongs to a registered repository is chosen by that id, so it is linked
 * and not authorized a second time. Others keep the selectionId that authorizing needs.
 */
const toChoice = ({ selectionId, folder }: LocalFolderSelection): LocalFolderChoice =>
  folder.repositoryId
    ? { is: 'registered', repositoryId: folder.repositoryId, folder }
    : { is: 'selection', selectionId, folder }

/**
 * Identifies a row and marks it as busy. The path is the last resort for a folder with neither id.
 */
export const candidateKey = ({ candidateId, repositoryId, path }: DiscoveredProjectFolder) =>
  candidateId || repositoryId || path

/** The folders in which people work already, and the ways to one of them. */
export function useFolders(
  { repos }: QuillonBridge,
  repositories: readonly LocalRepository[],
  onChoose: (choice: LocalFolderChoice) => void,
) {
  // While loading, and when discovery fails, the data is undefined and the registered repositories
  // are shown instead.
  const { data: discovered } = useQuery({ queryKey: ['discovered-folders'], queryFn: () => repos.discover() })
  const [busy, setBusy] = useState<string | null>(null)
  // Two clicks can come before the busy state is rendered; the ref turns the second away at once.
  const isBusy = useRef(false)
  const [error, setError] = useState('')

  // The key tells the screen which entry is working: "dialog" for the system dialog, otherwise the
  // key of the candidate.
  const run = async (key: string, open: () => Promise<LocalFolderChoice | null>) => {
    if (isBusy.current) return
    isBusy.current = true
    setBusy(key)
    setError('')
    try {
      const choice = await open()
      // Null means that nothing was picked or the repository is unknown, and the earlier choice
      // stays.
      if (choice) onChoose(choice)
    } catch (failure) {
      setError(localRepositoryErrorMessage(failure, 'project.create.local.chooseError'))
    }
    isBusy.current = false
    setBusy(null)
  }
  // Looks among the repositories of the current render. An id that is gone gives null and so
  // changes nothing.
  const openRegistered = async (id: string | null): Promise<LocalFolderChoice | null> => {
    const repository = repositories.find((known) => known.id === id)
    if (!repository) return null
    // A folder that cannot be inspected can still be chosen, with what the registry knows about
    // it.
    const folder = await repos.inspect(repository.id).catch(() => toInspection(repository))
    return { is: 'registered', repositoryId: repository.id, folder }
  }
  return {
    isDiscovered: discovered !== undefined,
    candidates:
      discovered ??
      repositories
        .filter(({ exists }) => exists)
        .toSorted((a, b) => seenAt(b).localeCompare(seenAt(a)))
        .map(toCandidate),
    busy,
    error,
    clearError: () => setError(''),
    choose: () =>
      void run('dialog', async () => {
        const selection = await repos.chooseFolder()
        // A cancelled dialog passes through unchanged instead of being converted.
        return selection && toChoice(selection)
      }),
    // A discovered folder is selected through the bridge, which returns the selection to convert.
    // A registered one takes the shorter way by its repositoryId.
    open: (candidate: DiscoveredProjectFolder) =>
      void run(candidateKey(candidate), async () =>
        candidate.candidateId
          ? toChoice(await repos.selectDiscovered(candidate.candidateId))
          : openRegistered(candidate.repositoryId),
      ),
  }
}
