import { cp, mkdtemp, rm, symlink } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { basename, join, resolve } from 'node:path'
import { build, preview } from 'vite'

// Running a TypeScript file through Vite has set it for development, with which the builds would be others.
process.env.NODE_ENV = 'production'

const form = 'src/forms/attendance/qelwcsq'
const left = new Set(['.git', 'dist', 'node_modules'])

/** Builds the app, the app with more forms, and a bare page, from a copy of the project, and serves them together. */
export async function serveBuilds(moreForms: number) {
  const project = await mkdtemp(join(tmpdir(), 'bench-'))
  await cp('.', project, { recursive: true, filter: (path) => !left.has(basename(path)) })
  await symlink(resolve('node_modules'), join(project, 'node_modules'))

  const buildAs = (name: string, root = project) =>
    build({
      root,
      configFile: join(project, 'vite.config.ts'),
      logLevel: 'error',
      build: { outDir: join(project, 'dist', name) },
    })
  await buildAs('app')
  await buildAs('bare', join(project, 'bench/bare'))
  for (let copy = 1; copy <= moreForms; copy++) {
    await cp(join(project, `${form}.ts`), join(project, `${form}${copy}.ts`))
  }
  await buildAs('grown')

  const server = await preview({ root: project, configFile: join(project, 'vite.config.ts') })
  const address = server.resolvedUrls?.local[0] ?? ''
  return {
    app: `${address}app/`,
    grown: `${address}grown/`,
    bare: `${address}bare/`,
    async close() {
      await server.close()
      await rm(project, { recursive: true })
    },
  }
}
