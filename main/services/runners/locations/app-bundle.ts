import path from 'node:path'
import type { Computer } from '../../../programs/computer.ts'

/** Where a macOS application may keep a command-line tool, the likeliest place first. */
export async function cliCandidatesInsideAppBundle(application: string, command: string, computer: Computer) {
  const contents = path.join(application, 'Contents')
  const resources = path.join(contents, 'Resources')
  // The usual file system ignores letter case: `claude` would start the window of an application named `Claude`.
  const programs = await computer.list(path.join(contents, 'MacOS'))
  return [
    ...(await packagedCliCandidates(path.join(resources, `${command}-cli`), command, computer)),
    path.join(resources, command),
    path.join(resources, 'bin', command),
    path.join(resources, 'app', 'bin', command),
    ...(programs.includes(command) ? [path.join(contents, 'MacOS', command)] : []),
  ]
}

/** A tool packed with a manifest: the entry that it names, if that lies in the package, then the usual place. */
async function packagedCliCandidates(folder: string, command: string, computer: Computer): Promise<string[]> {
  const usual = path.join(folder, 'bin', command)
  const entrypoint = entrypointOf(await computer.readText(path.join(folder, `${command}-package.json`)))
  if (!entrypoint || path.isAbsolute(entrypoint)) return [usual]
  const entry = path.resolve(folder, entrypoint)
  return entry.startsWith(folder + path.sep) && entry !== usual ? [entry, usual] : [usual]
}

function entrypointOf(manifest: string | undefined): string | undefined {
  try {
    const { entrypoint } = JSON.parse(manifest ?? '') as { entrypoint?: unknown }
    return typeof entrypoint === 'string' ? entrypoint.trim() : undefined
  } catch {
    return undefined
  }
}
