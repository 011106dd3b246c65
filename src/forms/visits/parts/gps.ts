/** The position columns of visits and co-visits. */
export const gps = { address: 'gps_address', longitude: 'gps_jd', latitude: 'gps_wd' } as const
