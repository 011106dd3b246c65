import { legacyPosts, legacyPostTypes, posts } from '../../core/api/posts'
import { postPicker } from '../engine/posts'

/** Posts, such as that of the firm's representative in an agreement. */
export default postPicker('mCtr004CallBack', {
  qelselect: posts,
  select: { types: legacyPostTypes, posts: (_, filter) => legacyPosts(filter), startsWith: '商务代表' },
})
