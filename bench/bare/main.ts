/*
 * Mounts the bare page, setting a performance mark just before.
 */
import { createApp } from 'vue'
import '../../src/style.css'
import BarePage from './BarePage.vue'

performance.mark('mount')
createApp(BarePage).mount('#app')
