const VIEW_TYPES = ['board', 'list', 'calendar', 'pipeline', 'mindmap'] as const
export type PaletteViewType = (typeof VIEW_TYPES)[number]

export type PaletteQuery =
  /** Everything that matches; with nothing typed yet, a place to browse. */
  | { mode: 'search'; search: string }
  /** A command that is still being typed. */
  | { mode: 'slash'; search: string }
  /** Saved views of one type alone. */
  | { mode: 'views'; search: string; viewType: PaletteViewType }

const VIEWS = new RegExp(`^/(${VIEW_TYPES.join('|')})\\s(.*)$`, 's')

/** What somebody asks the palette for. The space after a command makes it a filter. */
export function parsePaletteQuery(input: string): PaletteQuery {
  const typed = input.toLowerCase().trimStart()
  const [, viewType, rest = ''] = VIEWS.exec(typed) ?? []
  if (viewType) return { mode: 'views', viewType: viewType as PaletteViewType, search: rest.trim() }
  return typed.startsWith('/')
    ? { mode: 'slash', search: typed.slice(1).trim() }
    : { mode: 'search', search: typed.trim() }
}
