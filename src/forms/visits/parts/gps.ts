/** What visits and co-visits call their position. */
export const gps = { address: 'gps_address', longitude: 'gps_jd', latitude: 'gps_wd' } as const
