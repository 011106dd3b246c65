import { rmSync } from 'node:fs'
import { cp, mkdtemp, symlink } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { basename, join, resolve } from 'node:path'
import { build, preview } from 'vite'

// Vite set it to development to run this file, which would make the builds development builds.
process.env.NODE_ENV = 'production'

const form = 'src/forms/attendance/qelwcsq'
const excluded = new Set(['.git', 'dist', 'node_modules'])

/** Builds the app, a bare page and the app with more forms from a copy of the project, and serves them together. */
export async function serveBuilds(moreForms: number) {
  const project = await mkdtemp(join(tmpdir(), 'bench-'))
  process.on('exit', () => rmSync(project, { recursive: true }))
  await cp('.', project, { recursive: true, filter: (path) => !excluded.has(basename(path)) })
  await symlink(resolve('node_modules'), join(project, 'node_modules'))
  const configFile = join(project, 'vite.config.ts')
  const buildAs = (name: string, root = project) =>
    build({ root, configFile, logLevel: 'error', build: { outDir: join(project, 'dist', name) } })

  await buildAs('app')
  await buildAs('bare', join(project, 'bench/bare'))
  for (let copy = 1; copy <= moreForms; copy++) {
    await cp(join(project, `${form}.ts`), join(project, `${form}${copy}.ts`))
  }
  await buildAs('grown')

  const server = await preview({ root: project, configFile })
  const address = server.resolvedUrls?.local[0] ?? ''
  return {
    app: `${address}app/`,
    bare: `${address}bare/`,
    grown: `${address}grown/`,
    close: () => server.close(),
  }
}
