import { inFolders, inSets } from '../../pages/family'
import type { PostDirectory } from '../../core/api/posts'
import PostPicker from './PostPicker.vue'

/** A picker of one post, with the directory that each folder's page searches, in both page sets. */
export const postPicker = (callback: string, directories: Record<string, PostDirectory>) =>
  inSets(() =>
    inFolders(directories, (directory) => ({
      component: PostPicker,
      props: { callback, directory },
    })),
  )
