import type { PickerFamily } from '../../pages/family'
import type { PostDirectory } from '../../core/posts'
import PostPicker from './PostPicker.vue'

/** A picker of one post, with the directory that each folder's page searches, in both page sets. */
export const postPicker = (callback: string, directories: Record<string, PostDirectory>): PickerFamily => ({
  folders: Object.keys(directories),
  sets: ['views', 'views_wf2'],
  view: (set, folder) => ({
    component: PostPicker,
    props: {
      callback,
      directory: directories[folder],
      reloadOnBack: set === 'views_wf2' && folder === 'select',
    },
  }),
})
