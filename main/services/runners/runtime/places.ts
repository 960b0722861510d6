import type { Computer } from '../../../programs/computer.ts'
import { pathsOf } from '../../../programs/find-command.ts'

export const existing = async (files: string[], { exists }: Computer) => {
  const present = await Promise.all(files.map(exists))
  return files.filter((_, at) => present[at])
}

/** The copies of a command that Node's version manager holds, one for each version of Node. */
export async function nvmPlaces(command: string, computer: Computer) {
  const { join } = pathsOf(computer)
  const versions = join(computer.homeDir, '.nvm', 'versions', 'node')
  const names = (await computer.list(versions)).filter(Boolean)
  return names
    .sort()
    .reverse()
    .map((name) => join(versions, name, 'bin', command))
}
