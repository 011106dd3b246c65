import { askForPosts, firstPosts, firstPostTypes, postParameters, postTypes } from '../core/posts'
import { postPicker } from './engine/posts'

/** The post of the person whose goals are set or assessed. */
export default postPicker('mCtr004CallBack', {
  qelselect: {
    types: postTypes,
    // This page names the type of department and writes every value as a text.
    posts: (office, filter) =>
      askForPosts(
        office,
        postParameters(filter, 'class_name').map(([name, , value]) => [name, 'text', value]),
      ),
  },
  select: {
    types: firstPostTypes,
    posts: (_, filter) => firstPosts(filter, { ZWTypeNo: filter.postType?.class_id ?? '0' }),
  },
})
