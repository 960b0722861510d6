import { useEffect, useEffectEvent } from 'react'
import {
  COCKPIT_CLIENT_ID,
  createCockpitView,
  deleteCockpitView,
  listCockpitViews,
  restoreViewSnapshot,
  updateCockpitView,
  type CockpitLayout,
  type CockpitView,
  type CockpitViewEvent,
} from '../../../api/cockpit-views.ts'
import { noteReading, refuseReadInPart, wasReadInPart } from '../../../api/sound-replies.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { meaningOf, safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { registerSignOutReset } from '../../../core/sign-out.ts'
import { createStore, useStore } from '../../../core/store.ts'
import { trackEvent } from '../../../core/telemetry.ts'
import { removeOnce } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { tellLeft } from '../../../ui/forms/outbox.ts'
import { localDrafts } from '../state/drafts.ts'
import { keepViews } from '../state/kept-views.ts'
import { loadWidgets } from '../registry.ts'
import { isReadInPart, parseView } from '../state/parse-views.ts'
import type { News, ShownView } from '../state/surroundings.ts'
import { useNewsTeller } from './news.ts'

/** Whose dashboards they are: a workspace's, or those of one project. */
export interface CockpitPlace {
  orgSlug: string
  wsSlug: string
  projectId?: string | null
}

type Standing = 'loading' | 'ready' | 'failed' | 'refused'

/** Its layout is saved as a whole. */
function readView(view: CockpitView) {
  noteReading(`cockpit ${view.id}`, isReadInPart(view))
  return parseView(view)
}

const isText = (value: unknown): value is string => typeof value === 'string' && value !== ''

/** What is known of a place. It outlives the screen, so that unsaved work goes on being saved. */
function keepPlace(userId: string, { orgSlug, wsSlug, projectId = null }: CockpitPlace) {
  const standing = createStore<Standing>('loading')
  /** The view that was chosen here, by anybody who uses this computer's account. */
  const memory = `quillon:cockpit-view:${orgSlug}/${wsSlug}/${projectId ?? ''}` as const
  const chosen = createStore(readLocalDraft('local', memory, isText))
  const listeners = new Set<(news: News) => void>()
  /** What nobody was there to hear. */
  let untold: News[] = []

  const views = keepViews(
    {
      async list() {
        const all = (await listCockpitViews(orgSlug, wsSlug, projectId)).map(readView)
        const open = all.find(({ id }) => id === chosen.get()) ?? all.find(({ isDefault }) => isDefault) ?? all[0]
        await loadWidgets(open?.layout?.items.map(({ widgetType }) => widgetType) ?? [])
        return all
      },
      async update(viewId, patch) {
        if ('layout' in patch) refuseReadInPart(`cockpit ${viewId}`, 'api.cockpitViews.updateError')
        const view = readView(await updateCockpitView(orgSlug, wsSlug, viewId, patch))
        // Not while the person has gone on: a burst of moves counts as one.
        if ('layout' in patch && views.view(viewId)?.shown().layout === patch.layout)
          trackEvent('cockpit_layout_saved', { viewId, itemCount: patch.layout.items.length })
        return view
      },
      restore: async (...snapshot) => readView(await restoreViewSnapshot(orgSlug, wsSlug, ...snapshot)),
    },
    {
      clientId: COCKPIT_CLIENT_ID,
      drafts: localDrafts(userId),
      tell(told) {
        // Without the widgets that could not be read, it must not be put back over them later.
        const isPart = told.kind === 'failed' && wasReadInPart(`cockpit ${told.viewId}`)
        const news = isPart ? { ...told, dropped: undefined } : told
        if (news.kind === 'failed' && news.name) {
          const { viewId, name, error } = news
          trackEvent('cockpit_view_save_error', { kind: 'update' })
          return tellLeft({
            words: name,
            error: safeErrorMessage(error, text('api.cockpitViews.updateError')),
            sendAgain: () => views.view(viewId)?.set({ name }),
          })
        }
        if (listeners.size === 0) untold.push(news)
        for (const listener of listeners) listener(news)
      },
    },
  )

  return {
    views,
    standing,
    chosen,
    choose(viewId: string) {
      chosen.set(viewId)
      writeLocalDraft('local', memory, viewId)
    },
    async reload() {
      if (standing.get() === 'failed') standing.set('loading')
      try {
        await views.read()
        standing.set('ready')
      } catch (error) {
        standing.set(meaningOf(error) === 'refused' ? 'refused' : 'failed')
      }
    },
    listen(listener: (news: News) => void) {
      listeners.add(listener)
      for (const news of untold) listener(news)
      untold = []
      return () => void listeners.delete(listener)
    },
    async create(name: string, layout: CockpitLayout = { items: [] }) {
      const made = await makeOnce(
        ['cockpit-view', orgSlug, wsSlug, projectId, name, layout],
        () => createCockpitView(orgSlug, wsSlug, { name, layout }, projectId),
        { list: () => listCockpitViews(orgSlug, wsSlug, projectId), isIt: (one) => one.name === name },
      )
      const view = readView(made)
      views.add(view)
      return view.id
    },
    async remove(viewId: string) {
      views.forget(viewId)
      try {
        const remove = () => deleteCockpitView(orgSlug, wsSlug, viewId)
        await removeOnce(viewId, remove, () => listCockpitViews(orgSlug, wsSlug, projectId))
      } finally {
        // What became of the view is known, even when the list can't be read just now.
        await views.read().catch(() => {})
      }
    },
  }
}

const places = new Map<string, ReturnType<typeof keepPlace>>()
registerSignOutReset(() => places.clear())

function placeOf(userId: string, place: CockpitPlace) {
  const key = JSON.stringify([userId, place.orgSlug, place.wsSlug, place.projectId ?? null])
  const known = places.get(key) ?? keepPlace(userId, place)
  places.set(key, known)
  return known
}

export interface CockpitViews {
  /** In the order of their tabs. */
  views: readonly ShownView[]
  activeView: ShownView | null
  choose(viewId: string): void
  isLoading: boolean
  isFailed: boolean
  /** The person may not see them: reading once more changes nothing. */
  isRefused: boolean
  reload(): Promise<void>
  hear(event?: CockpitViewEvent): void
  /** One view, to change it: looked up at each change, since one that went and came back is kept by another object. */
  view: ReturnType<typeof keepViews>['view']
  /** Answers the id of the new view, which is in the list by then. */
  create(name: string, layout?: CockpitLayout): Promise<string>
  remove(viewId: string): Promise<void>
}

/** The dashboards of a workspace or project, and the one that is open. What was seen before shows at once. */
export function useCockpitViews(place: CockpitPlace): CockpitViews {
  const { user } = useAuth()
  const kept = placeOf(user?.id ?? '', place)
  const views = useStore({ subscribe: kept.views.subscribe, get: kept.views.all })
  const standing = useStore(kept.standing)
  const chosen = useStore(kept.chosen)
  const tell = useNewsTeller(kept.views.view)
  const latestTell = useEffectEvent((news: News) => tell(news))
  useEffect(() => void kept.reload(), [kept])
  useEffect(() => kept.listen((news) => latestTell(news)), [kept])

  const activeView =
    views.find(({ id }) => id === chosen) ?? views.find(({ isDefault }) => isDefault) ?? views[0] ?? null
  return {
    views,
    activeView,
    choose: kept.choose,
    isLoading: standing === 'loading',
    isFailed: standing === 'failed',
    isRefused: standing === 'refused',
    reload: kept.reload,
    hear: kept.views.hear,
    view: kept.views.view,
    create: kept.create,
    remove: kept.remove,
  }
}
