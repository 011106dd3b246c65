import type { Row } from '../../core/api/answers'

/** An `onLoad` hook for controllers that expect an empty string, not 0, as the key of a new record. */
export const emptyKey =
  (key: string) =>
  ({ record }: { record: Row }) =>
    (record[key] ||= '')
