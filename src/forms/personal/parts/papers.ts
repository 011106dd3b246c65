import type { Row } from '../../../core/api/answers'
import { custom } from '../../engine'
import DocumentGroups from './DocumentGroups.vue'
import type { FileServer } from './fileServers'
import PortraitPhotos from './PortraitPhotos.vue'

const isStored = (record: Row) => !!record.employee_arch_id

/** The photos and documents of a personal file. They are stored by employee and shown once the file is saved. */
export const papers = (server: FileServer) => ({
  portraits: custom(PortraitPhotos, '', {
    group: '照片',
    props: { server },
    saved: false,
    visible: isStored,
  }),
  documents: custom(DocumentGroups, '', {
    group: '附件',
    props: { server },
    saved: false,
    visible: isStored,
  }),
})
