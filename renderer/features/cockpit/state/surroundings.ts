import type { Layers } from './layers.ts'
import type { CockpitLayout, CockpitView, ViewFields, ViewPatch } from '../../../api/cockpit-views.ts'

/** The part of the cloud that views need. An error has the reply's `status`, or none when no reply came. */
export interface ViewsCloud {
  list(): Promise<CockpitView[]>
  update(viewId: string, patch: ViewPatch): Promise<CockpitView>
  restore(viewId: string, snapshotId: string): Promise<CockpitView>
}

/** A view as the person sees it. Without its token: only the view's own queue may save with that. */
export interface ShownView extends Omit<CockpitView, 'updatedAt'> {
  layout: CockpitLayout
  saveStatus: 'idle' | 'saving' | 'saved' | 'error'
  /** Until the older layout is there, nothing can be arranged. */
  isRestoring: boolean
}

/** What the person must hear. */
export type News =
  /** Somebody else changed the layout meanwhile. Theirs shows now, and `mine` can be put back. */
  | { kind: 'conflict'; viewId: string; mine: CockpitLayout }
  /** A layout stays and is sent again, unless the cloud refused it for good: then it is `dropped`, as is a new `name`. */
  | { kind: 'failed'; viewId: string; error: unknown; dropped?: CockpitLayout | undefined; name?: string | undefined }

/** What is not saved of a view, with what it was made over. */
export interface Draft extends Layers {
  fields?: Partial<ViewFields>
  /** What the cloud had in the place of these fields. */
  was?: Partial<ViewFields>
}

/** They outlive the window. */
export interface Drafts {
  read(viewId: string): Draft | undefined
  write(viewId: string, draft: Draft | undefined): void
}

export interface Surroundings {
  cloud: ViewsCloud
  drafts: Drafts
  /** The view as the cloud has it from now on, or nothing when it is gone. */
  ask(viewId: string): Promise<CockpitView | undefined>
  tell(news: News): void
  changed(): void
}
