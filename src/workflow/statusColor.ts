const colors: Record<string, string> = {
  退回: 'var(--van-warning-color)',
  结束: 'var(--van-success-color)',
  强制结束: 'var(--van-text-color-2)',
}

/** The colour in which a request's status is shown. */
export const statusColor = (status = '') => colors[status] ?? 'var(--van-primary-color)'
