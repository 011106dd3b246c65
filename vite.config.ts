import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { getRequestListener } from '@hono/node-server'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import components from 'unplugin-vue-components/vite'
import { defineConfig, runnerImport, type Plugin, type PreviewServer, type ViteDevServer } from 'vite'
import manifest from './package.json' with { type: 'json' }

/** The oldest supported web views, as the bundler spells them: "chrome >= 92" is "chrome92". */
const target = manifest.browserslist.map((query) => query.replace(' >= ', ''))

const vantStyles = readdirSync('node_modules/vant/es')
  .filter((part) => existsSync(`node_modules/vant/es/${part}/style/index.mjs`))
  .map((part) => `vant/es/${part}/style/index`)

/** Serves the demo server beside the app. */
async function serveOffice(server: ViteDevServer | PreviewServer) {
  const load = async <T>(file: string) => (await runnerImport<T>(file, { root: server.config.root })).module
  const { createBackend } = await load<typeof import('./backend/index.ts')>('/backend/index.ts')
  const { accounts, password } = await load<typeof import('./backend/accounts.ts')>('/backend/accounts.ts')
  const listen = getRequestListener(createBackend().fetch)
  server.middlewares.use((request, response, next) =>
    request.url?.startsWith('/office/') ? void listen(request, response) : next(),
  )
  const { printUrls } = server
  server.printUrls = () => {
    printUrls()
    console.log(`\n  试用账号（密码都是 ${password}）`)
    for (const { name, person, post } of accounts) console.log(`  ${name}  ${person}，${post}`)
  }
}

const office: Plugin = {
  name: 'office',
  // Each test has its own demo server.
  apply: (_, { mode }) => mode !== 'test',
  configureServer: serveOffice,
  configurePreviewServer: serveOffice,
}

const iconStyles = 'node_modules/vant/es/icon/index.css'
const fontFace = /@font-face\{.*?\}/
const iconFontId = 'virtual:icon-font.css'

/** Splits the font from Vant's icon styles. The login page shows none of its icons, and would be 25 KB heavier. */
const iconFont: Plugin = {
  name: 'icon-font',
  enforce: 'pre',
  resolveId: (id) => (id === iconFontId ? `\0${id}` : undefined),
  load: (id) => (id === `\0${iconFontId}` ? fontFace.exec(readFileSync(iconStyles, 'utf8'))?.[0] : undefined),
  transform: (css, id) => (id.endsWith(iconStyles) ? css.replace(fontFace, '') : undefined),
}

export default defineConfig({
  base: './',
  plugins: [
    // Neither the app nor the Vant components that it uses need the Options API.
    vue({ features: { optionsAPI: false } }),
    components({ dirs: [], resolvers: [VantResolver()], dts: true }),
    iconFont,
    office,
  ],
  build: { target, chunkSizeWarningLimit: 1000 },
  worker: { format: 'es' },
  // Vant's styles are listed up front: discovering one later would reload the page.
  // The PDF engine is prebuilt; bundling it again would strip its bundler hints.
  optimizeDeps: {
    include: ['vant/es', 'core-js/actual/structured-clone', ...vantStyles],
    exclude: ['pdfjs-dist'],
  },
})
