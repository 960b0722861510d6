/** Records that the main process, the page and the local cloud exchange. */

/** A workspace as the main process lists and stores it. */
export interface DesktopWorkspace {
  id: string
  name: string
  slug: string
  organizationId: string
  orgSlug: string
  orgName: string
  locale: string
  isPersonal: boolean
}

/** A project for the main process's pickers. */
export interface DesktopProject {
  id: string
  name: string
  description: string | null
  githubRepoFullName: string | null
}

/** The account record as the cloud sends it: the fields that the program reads, and whatever else comes along. */
export interface CloudUser {
  id: string
  email: string
  name: string
  language?: string | null
  [field: string]: unknown
}
