import type { Component } from 'vue'

type Load = () => Promise<{ default: Component }>

const frame: Load = () => import('./frame/MainFrame.vue')
const startMenu: Load = () => import('./menu/StartMenu.vue')
const firstToDo: Load = () => import('./todo/FirstToDo.vue')
const fixedMenu: Load = () => import('./menu/FixedMenu.vue')

/** The pages of the shell. A page of both page sets knows its own set by its path. */
export const shellPages: Record<string, Load> = {
  index: async () => ({ default: { render: () => null } }),
  'jqviews/xlogin': () => import('./login/LoginPage.vue'),
  'jqviews/qel_main': () => import('./frame/FrameOfSheets.vue'),
  'jqviews/qel_mainsubpage': () => import('./home/HomePortal.vue'),
  'jqviews/qel_myflowportal': () => import('./todo/FlowPortal.vue'),
  'views/main': frame,
  'views_wf2/main': frame,
  'views/toberead': firstToDo,
  'views_wf2/toberead': firstToDo,
  'views/NewallApp': startMenu,
  'views_wf2/NewallApp': startMenu,
  'views/allApp': fixedMenu,
  'views_wf2/allApp': fixedMenu,
}
