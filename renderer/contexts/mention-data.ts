/** What the `@` and `#` menus offer, and what references in a text lead to. A list that is missing is not known. */
export interface MentionData {
  members?: { id: string; name: string; email?: string | null; isAgent?: boolean }[]
  projects?: { id: string; name: string }[]
  scopes?: { id: string; name: string; projectName?: string; projectId: string }[]
  tasks?: { id: string; title: string; number?: number | null; projectName?: string; projectId: string }[]
  folders?: MentionedPlace<{ name: string; parentId?: string | null }>[]
  documents?: MentionedPlace<{ title: string; folderId?: string | null; contextType?: string }>[]
}

type MentionedPlace<More> = More & {
  id: string
  projectId?: string | null
  scopeId?: string | null
  /** Where it stands, in words. */
  locationLabel?: string
}

/** The same data for whoever may need it: nothing is read before the first `@`, `#` or opened reference. */
export interface MentionSource {
  data: MentionData
  /** Reads the data unless it is there; everybody who asks meanwhile gets the same answer. It never fails. */
  load(): Promise<MentionData>
}
