import { injectForm, position } from '../engine'

/** The position columns of visits, co-visits and purchases. */
export const gps = { address: 'gps_address', longitude: 'gps_jd', latitude: 'gps_wd' } as const

/** Where a record was made. A stored one keeps its place until the user locates the phone again. */
export const place = position(gps, { locateOnOpen: () => injectForm().isNew.value })
