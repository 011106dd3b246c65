import { firstPosts, firstPostTypes, posts } from '../core/posts'
import { postPicker } from './engine/posts'

/** Posts, such as that of the firm's representative in an agreement. */
export default postPicker('mCtr004CallBack', {
  qelselect: posts,
  select: { types: firstPostTypes, posts: (_, filter) => firstPosts(filter), startsWith: '商务代表' },
})
