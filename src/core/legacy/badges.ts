import { storage } from '../../platform/storage'

const total = 'total_number'

const read = (key: string) => Number.parseInt(storage.get(`badge_${key}`) ?? '', 10) || 0

const add = (key: string, step: number) => storage.set(`badge_${key}`, String(Math.max(0, read(key) + step)))

/** Counters in app storage, with a running total. None falls below 0, and they outlive a login. */
export const BadgeManager = {
  getBadgeNumber: read,
  setInc(key: string, step: number) {
    add(key, step)
    add(total, step)
  },
  /** The total drops by the full step, even where the counter held less. */
  setDec(key: string, step: number) {
    add(key, -step)
    add(total, -step)
  },
  removeBadgeNumber(key: string) {
    add(total, -read(key))
    storage.remove(`badge_${key}`)
  },
}
