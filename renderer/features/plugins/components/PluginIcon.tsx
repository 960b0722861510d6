/*
 * Draws the small framed icon of a plugin, looked up first by its slug, then by its category, and
 * a puzzle piece when neither is known. Slugs and categories share one map, so a new key must not
 * clash with one of the other kind.
 */
import { AtSign, CalendarCheck, Code, GitBranch, Mail, MessageSquare, MessagesSquare, Puzzle, Zap } from 'lucide-react'

const ICONS = new Map([
  ['github', <GitBranch key="github" />],
  ['discord', <MessagesSquare key="discord" />],
  ['email', <Mail key="email" />],
  ['x', <AtSign key="x" />],
  ['dev-tools', <Code key="dev-tools" />],
  ['communication', <MessageSquare key="communication" />],
  ['productivity', <CalendarCheck key="productivity" />],
  ['automation', <Zap key="automation" />],
])

/** Services have an icon of their own, every other plugin that of its category. */
export const PluginIcon = ({ slug, category = '' }: { slug: string; category?: string }) => (
  <span
    aria-hidden
    className="grid size-9 shrink-0 place-items-center rounded-md border border-line bg-elevated text-muted [&_svg]:size-4"
  >
    {ICONS.get(slug) ?? ICONS.get(category) ?? <Puzzle />}
  </span>
)
