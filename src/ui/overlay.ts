import { onScopeDispose, type Ref } from 'vue'
import { usePage } from '../pages/pages'

/** Lets the user close what covers a page by going back. While it is closed, `open` has its present value. */
export function closeOnBack<T>(open: Ref<T>) {
  const closed = open.value
  const removeBackGuard = usePage().beforeBack(() => {
    const wasOpen = open.value !== closed
    open.value = closed
    return !wasOpen
  })
  onScopeDispose(removeBackGuard)
}
