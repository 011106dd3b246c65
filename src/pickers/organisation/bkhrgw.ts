import { fetchPosts, legacyPosts, legacyPostTypes, postParameters, postTypes } from '../../core/api/posts'
import { postPicker } from '../engine/posts'

/** The post of the person whose goals are set or assessed (被考核人岗位). */
export default postPicker('mCtr004CallBack', {
  qelselect: {
    types: postTypes,
    // This page sends the department type by name, and every parameter as text.
    posts: (api, filter) =>
      fetchPosts(
        api,
        postParameters(filter, 'class_name').map(([name, , value]) => [name, 'text', value]),
      ),
  },
  select: {
    types: legacyPostTypes,
    posts: (_, filter) => legacyPosts(filter, { ZWTypeNo: filter.postType?.class_id ?? '0' }),
  },
})
