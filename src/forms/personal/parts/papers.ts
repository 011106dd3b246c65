import type { Row } from '../../../core/answers'
import { own } from '../../engine'
import DocumentGroups from './DocumentGroups.vue'
import type { FileServer } from './fileServers'
import PortraitPhotos from './PortraitPhotos.vue'

const isStored = (record: Row) => !!record.employee_arch_id

/** The photos and documents of a personal file. They belong to the employee, and wait for the file's first save. */
export const papers = (server: FileServer) => ({
  portraits: own(PortraitPhotos, '', { group: '照片', props: { server }, saved: false, when: isStored }),
  documents: own(DocumentGroups, '', { group: '附件', props: { server }, saved: false, when: isStored }),
})
