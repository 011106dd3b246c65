import { shallowReactive } from 'vue'

export interface Photo {
  id: string | number
  name: string
}

export type Pictures = ReturnType<typeof usePictures>

/** A long list may have more photos than a phone has memory for. */
const cacheSize = 100

/** A cache of photo images that evicts the least recently requested. */
export function usePictures(imageOf: (id: Photo['id']) => Promise<string | undefined>) {
  /** Image URLs by file id: empty while loading, false if loading failed. */
  const images = shallowReactive(new Map<Photo['id'], string | false>())

  async function want({ id }: Photo) {
    const cached = images.get(id)
    images.delete(id)
    images.set(id, cached || '')
    for (const oldest of [...images.keys()].slice(0, -cacheSize)) images.delete(oldest)
    if (typeof cached !== 'string') images.set(id, (await imageOf(id)) ?? false)
  }

  return { images, want }
}
