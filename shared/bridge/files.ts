export interface RepoFileContent {
  relativePath: string
  absolutePath: string
  content: string
  /** The file is longer than what was read. */
  truncated: boolean
}

export interface FilesBridge {
  /** Reads a text file of a registered repository, by a path in it or by its bare name. */
  read(input: { path: string } | string): Promise<RepoFileContent>
}
