export interface RepoFileContent {
  relativePath: string
  absolutePath: string
  content: string
  /** The file is longer than what was read. */
  truncated: boolean
}

export interface FilesBridge {
  /**
   * Reads a text file of a registered repository, by a path in it or by its bare name. The repositories of the given
   * project are searched before the others.
   */
  read(input: { path: string; projectId?: string } | string): Promise<RepoFileContent>
}
