import { ref, shallowRef } from 'vue'
import { silently } from '../api/networkErrors'
import { newest } from './newest'

export type Resource<T> = ReturnType<typeof useResource<T>>

/** A list loaded from the server, with its loading state, so that "not loaded" is never mistaken for empty. */
export function useResource<T>(read: () => Promise<readonly T[] | undefined>) {
  const items = shallowRef<readonly T[]>([])
  const state = ref<'unasked' | 'asking' | 'known' | 'failed'>('unasked')
  const ask = newest()
  let reading: Promise<readonly T[] | undefined>

  /** Loads or reloads the list; undefined on failure. */
  function load() {
    const isNewest = ask()
    state.value = 'asking'
    reading = read().then((found) => {
      if (!isNewest()) return reading
      items.value = found ?? items.value
      state.value = found ? 'known' : 'failed'
      return found
    })
    return reading
  }

  return {
    items,
    state,
    load,
    /** Returns the list, loading it first if necessary. */
    async ensureLoaded() {
      if (state.value === 'asking') await reading
      return state.value === 'known' ? items.value : load()
    },
    /**
     * Applies a change that the server has accepted. A pending response may predate it, so the list is then
     * reloaded.
     */
    change(changed: (items: readonly T[]) => readonly T[]) {
      items.value = changed(items.value)
      if (state.value !== 'known') void silently(load)
    },
  }
}
