/**
 * The three keys that calls about one project's roadmap take together.
 */
export interface RoadmapPlace {
  orgSlug: string
  wsSlug: string
  projectId: string
}
