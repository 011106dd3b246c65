import { shallowReactive } from 'vue'

export interface Photo {
  id: string | number
  name: string
}

export type Pictures = ReturnType<typeof usePictures>

/** A long list may have more photos than a phone has memory for. */
const most = 100

/** The images of some photos, of which those wanted last are kept. */
export function usePictures(imageOf: (id: Photo['id']) => Promise<string | undefined>) {
  /** By the ids of their files: empty while one is on its way, false when it has not come. */
  const images = shallowReactive(new Map<Photo['id'], string | false>())

  async function want({ id }: Photo) {
    const known = images.get(id)
    images.delete(id)
    images.set(id, known || '')
    for (const oldest of [...images.keys()].slice(0, -most)) images.delete(oldest)
    if (typeof known !== 'string') images.set(id, (await imageOf(id)) ?? false)
  }

  return { images, want }
}
