import { ref, shallowRef } from 'vue'
import { silently } from '../api/networkErrors'
import { newest } from './newest'

export type Resource<T> = ReturnType<typeof useResource<T>>

/** A list that the server keeps. One that has not come is not known, which is not the same as empty. */
export function useResource<T>(read: () => Promise<readonly T[] | undefined>) {
  const items = shallowRef<readonly T[]>([])
  const state = ref<'unasked' | 'asking' | 'known' | 'failed'>('unasked')
  const ask = newest()
  let reading: Promise<readonly T[] | undefined>

  /** Reads the list anew; nothing when it was not to be had. */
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
    /** The list, which is read first where it has not come. */
    async ensureLoaded() {
      if (state.value === 'asking') await reading
      return state.value === 'known' ? items.value : load()
    },
    /** Takes a change that the server has accepted. An answer that is still on its way doesn't know of it. */
    change(changed: (items: readonly T[]) => readonly T[]) {
      items.value = changed(items.value)
      if (state.value !== 'known') void silently(load)
    },
  }
}
