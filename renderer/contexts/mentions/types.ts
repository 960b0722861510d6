/** What the `@` and `#` menus offer, and what references in a text lead to. A list that is missing is not known. */
export interface MentionData {
  members?: { id: string; name: string; email?: string | null; isAgent?: boolean }[]
  projects?: { id: string; name: string }[]
  scopes?: { id: string; name: string; projectName?: string | undefined; projectId: string }[]
  tasks?: {
    id: string
    title: string
    number?: number | null | undefined
    projectName?: string | undefined
    projectId: string
  }[]
  folders?: MentionedPlace<{ name: string; parentId?: string | null | undefined }>[]
  documents?: MentionedPlace<{ title: string; folderId?: string | null | undefined; contextType?: string }>[]
}

type MentionedPlace<More> = More & {
  id: string
  projectId?: string | null | undefined
  scopeId?: string | null | undefined
  /** Where it stands, in words. */
  locationLabel?: string
}

/** The same data for whoever may need it: nothing is read before the first `@`, `#` or opened reference. */
export interface MentionSource {
  data: MentionData
  /**
   * Reads what the sign names, unless it is there. It gives the data as soon as `isEnough` says so, or all of it, and
   * never fails.
   */
  load(trigger: '@' | '#', isEnough?: (data: MentionData) => boolean): Promise<MentionData>
}
