import { constants } from 'node:fs'
import { access, readdir, readFile, realpath, stat } from 'node:fs/promises'
import { homedir } from 'node:os'
import { defaultLocalCommandRunner, type LocalCommandRunner } from './run-command.ts'

/** This computer as the search for runners sees it. Tests give another one. */
export interface Computer {
  platform: NodeJS.Platform
  env: NodeJS.ProcessEnv
  homeDir: string
  run: LocalCommandRunner
  exists: (file: string) => Promise<boolean>
  isFile: (file: string) => Promise<boolean>
  /** Whether it is a file that the current user may execute. */
  isExecutable: (file: string) => Promise<boolean>
  /** The names in a folder; none when it cannot be listed. */
  list: (folder: string) => Promise<string[]>
  readText: (file: string) => Promise<string | undefined>
  realPath: (file: string) => Promise<string | undefined>
}

const succeeds = (operation: Promise<unknown>) =>
  operation.then(
    () => true,
    () => false,
  )

const isFile = (file: string) =>
  stat(file).then(
    (info) => info.isFile(),
    () => false,
  )

export const thisComputer: Computer = {
  platform: process.platform,
  env: process.env,
  homeDir: homedir(),
  // The tools heed the settings of the folder that they start in. The program's own may be anybody's repository.
  run: (file, args, options) => defaultLocalCommandRunner(file, args, { cwd: homedir(), ...options }),
  exists: (file) => succeeds(access(file)),
  isFile,
  isExecutable: async (file) => (await isFile(file)) && succeeds(access(file, constants.X_OK)),
  list: (folder) => readdir(folder).catch(() => []),
  readText: (file) => readFile(file, 'utf8').catch(() => undefined),
  realPath: (file) => realpath(file).catch(() => undefined),
}
