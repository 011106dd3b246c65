import { askForPosts, legacyPosts, legacyPostTypes, postParameters, postTypes } from '../../core/api/posts'
import { postPicker } from '../engine/posts'

/** The post of the person whose goals are set or assessed. */
export default postPicker('mCtr004CallBack', {
  qelselect: {
    types: postTypes,
    // This page names the type of department and writes every value as a text.
    posts: (api, filter) =>
      askForPosts(
        api,
        postParameters(filter, 'class_name').map(([name, , value]) => [name, 'text', value]),
      ),
  },
  select: {
    types: legacyPostTypes,
    posts: (_, filter) => legacyPosts(filter, { ZWTypeNo: filter.postType?.class_id ?? '0' }),
  },
})
