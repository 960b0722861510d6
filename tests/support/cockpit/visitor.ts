/*
 * Plays one person with one window at a time, who does something random at each `act`. Every
 * window gets its own kept views and its own link to the scripted cloud, while the stored drafts
 * and the count of widgets belong to the person and outlive it. Edits, conflicts and what the page
 * shows are reported to the witness, which judges whether anything was lost silently.
 */
import type { News } from '../../../renderer/features/cockpit/state/surroundings.ts'
import { keepViews, type KeptViews } from '../../../renderer/features/cockpit/state/kept-views.ts'
import type { Layers } from '../../../renderer/features/cockpit/state/layers.ts'
import type { CockpitLayout } from '../../../renderer/api/cockpit-views.ts'
import type { createScriptedCloud } from './scripted-cloud.ts'
import type { World } from './play-round.ts'
import type { createWitness } from './witness.ts'

/** Somebody who adds widgets, types, renames, restores, reloads and closes the window, as it comes. */
export function invite(
  person: string,
  cloud: ReturnType<typeof createScriptedCloud>,
  witness: ReturnType<typeof createWitness>,
  { rules, chance, fate, isOver }: World,
) {
  // Drafts lie outside `open`, so the next window finds what the last one had not saved yet.
  const storage = new Map<string, string>()
  let windows = 0
  let made = 0
  /** A drag takes a while: the person does nothing else, and the layout can change under it. */
  let isDragging = false
  let conflicts = 0
  let views: KeptViews
  let close = () => {}

  /** Every change adds a widget of its own, so that none can go unnoticed. */
  const add = (layout: CockpitLayout): CockpitLayout => {
    const i = `${person}-${++made}`
    witness.makes(i)
    return { ...layout, items: [...layout.items, { i, widgetType: 'note', y: chance.upTo(20) }] }
  }

  function open() {
    close()
    // The witness takes the person from the part before the space: `ada 2` is the second window of
    // `ada`.
    const clientId = `${person} ${++windows}`
    let isOpen = true
    const ifOpen = (act: () => void) => () => void (isOpen && act())
    /** What a closed window was waiting for never comes. */
    const whileOpen = <Answer>(ask: () => Promise<Answer>) =>
      new Promise<Answer>((done, fail) => {
        const ends =
          <Value>(end: (value: Value) => void) =>
          (value: Value) =>
            void (isOpen && end(value))
        // The request itself goes on after the window closes, so the cloud may store a change
        // whose answer no page receives.
        if (isOpen) ask().then(ends(done), ends(fail))
      })

    // With `newsWait`, events before the end of the round are dropped, not postponed. Otherwise
    // each is delayed on its own, so a later one may arrive first.
    const link = cloud.connect(clientId, fate, (event) => {
      if (!rules.newsWait || isOver())
        setTimeout(
          ifOpen(() => views.hear(event)),
          chance.upTo(rules.isCalm ? 70 : 300),
        )
    })
    function tell(news: News) {
      const lost = news.kind === 'conflict' ? news.mine : news.dropped
      if (!isOpen || !lost) return
      conflicts++
      witness.isTold(lost)
      const putBack = () => {
        const view = views.view(news.viewId)
        if (!view || isDragging) return
        // The witness has to know what is being replaced before the edit, or the save would count
        // as covering widgets unseen. The edit puts back the whole lost layout, so widgets that
        // only the shown one has disappear.
        witness.putsBack(person, news.viewId, view.shown().layout, lost)
        view.edit(() => lost)
      }
      if (!isOver() && chance.onceIn(3)) setTimeout(ifOpen(putBack), chance.upTo(3_000))
    }

    views = keepViews(
      {
        list: () => whileOpen(link.list),
        update: (...change) => whileOpen(() => link.update(...change)),
        restore: (...snapshot) => whileOpen(() => link.restore(...snapshot)),
      },
      {
        clientId,
        tell,
        drafts: {
          read: (id) => JSON.parse(storage.get(id) ?? 'null') as Layers | undefined,
          write: (id, layers) => ifOpen(() => storage.set(id, JSON.stringify(layers ?? null)))(),
        },
      },
    )
    views.subscribe(() => witness.sees(person, views.all()))
    views.read().catch(() => {})
    close = () => {
      isOpen = false
      cloud.disconnect(clientId)
    }
  }
  open()

  return {
    act() {
      const view = views.view(chance.onceIn(4) ? 'week' : 'studio')
      if (!view || isDragging || views.all().some(({ isRestoring }) => isRestoring)) return
      // The layout is taken when the drag begins and passed on when it ends, up to 900 ms later,
      // so the view can tell what the person was looking at.
      const over = view.shown().layout
      const snapshot = cloud.snapshots.find(({ viewId }) => viewId === view.id)
      const drag = () => {
        isDragging = true
        setTimeout(() => {
          isDragging = false
          view.edit(add, { over })
        }, chance.upTo(900))
      }
      const type = () => view.edit(add, { waitMs: 500 })
      const restore = () => rules.restores !== false && snapshot && view.restore(snapshot.id).catch(() => {})
      // Entries that stand twice are twice as likely: plain adding comes up 2 times in 9, a new
      // window only once in 27.
      const acts = [
        () => view.edit(add),
        () => view.edit(add),
        drag,
        type,
        type,
        () => view.set({ name: `${person} ${chance.upTo(1_000)}` }),
        () => views.read().catch(() => {}),
        () => chance.onceIn(3) && open(),
        () => chance.onceIn(3) && restore(),
      ]
      acts[chance.upTo(acts.length)]!()
    },
    conflicts: () => conflicts,
    read: () => views.read(),
    all: () => views.all(),
  }
}
