import { ref, shallowRef } from 'vue'
import { ignoreLost } from '../api/networkErrors'
import { newest } from './newest'

export type Resource<T> = ReturnType<typeof useResource<T>>

/** A list loaded from the server, with its loading state, so that "not loaded" is never mistaken for empty. */
export function useResource<T>(fetchItems: () => Promise<readonly T[] | undefined>) {
  const items = shallowRef<readonly T[]>([])
  const state = ref<'idle' | 'loading' | 'loaded' | 'failed'>('idle')
  const startRequest = newest()
  let pending: Promise<readonly T[] | undefined>

  /** Loads or reloads the list; undefined on failure. */
  function load() {
    const isNewest = startRequest()
    state.value = 'loading'
    pending = fetchItems().then((found) => {
      if (!isNewest()) return pending
      // The state comes first, for those who watch the items.
      state.value = found ? 'loaded' : 'failed'
      items.value = found ?? items.value
      return found
    })
    return pending
  }

  return {
    items,
    state,
    load,
    /** Returns the list, loading it first if necessary. */
    async ensureLoaded() {
      if (state.value === 'loading') await pending
      return state.value === 'loaded' ? items.value : load()
    },
    /**
     * Applies a change that the server has accepted. A pending response may predate it, so the list is then
     * reloaded.
     */
    change(update: (items: readonly T[]) => readonly T[]) {
      items.value = update(items.value)
      if (state.value !== 'loaded') void ignoreLost(load)
    },
  }
}
