import type { Project } from '../../api/projects.ts'

/** What the frame tells the chat that stands beside its screens. */
export interface ChatSurroundings {
  effectivePosition: 'right' | 'bottom'
  /** The window is too narrow for any other position. */
  forcedBottom: boolean
  fullscreen: boolean
  contextLabel: string
  orgSlug: string
  wsSlug: string
  workspaceName: string | undefined
  currentProjectId: string | undefined
  currentProjectName: string | undefined
}

export type ProjectKind = 'project' | 'case'

declare module '../../core/features.ts' {
  interface Slots {
    /** Lines above every screen, such as the news of an update. */
    banner: object
    /** The workspace's chat, while it is open. */
    chat: ChatSurroundings
    /** The dialog that creates a project or a case. Loaded when it first opens. */
    createProject: {
      isOpen: boolean
      onClose(): void
      orgSlug: string
      wsSlug: string
      initialKind: ProjectKind
      /** What the person said elsewhere already. */
      initialName?: string
      initialDescription?: string
      onCreated(project: Project): void
      onImport(): void
    }
    /** What the top bar tells of this computer: its processes, its build, its runners. */
    topBarTools: object
    /** The buttons that minimize, maximize and close a window without a frame. */
    windowControls: object
    /** An entry of the account menu between settings and signing out, with its own line above. */
    accountMenu: { onClose(): void }
    /** A mark on the account's picture that says that something waits in its menu. */
    accountMark: object
  }
}
