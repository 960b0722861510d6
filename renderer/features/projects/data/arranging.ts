import { createStore, useStore } from '../../../core/store.ts'

/** The statistics view whose widgets somebody arranges. Its tab switches that as well as the view itself. */
const arranged = createStore<string | null>(null)

export const useArranging = (viewId: string) => ({
  isArranging: useStore(arranged) === viewId,
  arrange: (isOn: boolean) => arranged.set((now) => (isOn ? viewId : now === viewId ? null : now)),
})
