/*
 * Turns the modules' actions into services keyed by controller and action name. Modules may share
 * a path if they can tell their records apart; which one answers is then settled for each request.
 */
import { accepted, refuse } from '../responses'
import type { Row, Tables } from '../tables'
import type { LegacyService } from './call'
import type { Action, Module } from './module'

interface Candidate {
  module: Module
  action: Action
}

/** Picks, among modules that share an action, the owner of the record. For a row's request any will do. */
function findOwner(candidates: Candidate[], body: unknown, tables: Tables): Candidate | undefined {
  if (candidates.length === 1) return candidates[0]
  const sent = Object(body) as Row
  // The stored row counts before the sent fields, so an update that omits the distinguishing field
  // still reaches its module.
  const owner = candidates.find(({ module: { table, key, owns } }) =>
    owns?.(tables.find(table, key, Number(sent[key])) ?? sent),
  )
  // A body with `in_sp_id` that no module owns ends in a refusal; without that field the first
  // module serves.
  return owner ?? ('in_sp_id' in sent ? undefined : candidates[0])
}

/** The actions of all modules by their paths. */
export function controllers(modules: Module[]): Record<string, LegacyService> {
  const paths = new Map<string, Candidate[]>()
  for (const module of modules) {
    for (const [name, action] of Object.entries(module.actions)) {
      const path = `${module.controller}/${name}`
      const others = paths.get(path) ?? []
      // Sharing needs `owns` on both sides and the same table. A clash throws while the services
      // are built, before a request is served.
      if (others.some((other) => !other.module.owns || !module.owns || other.module.table !== module.table)) {
        throw new Error(`The path "${path}" is defined twice`)
      }
      paths.set(path, [...others, { module, action }])
    }
  }
  const services = [...paths].map(([path, candidates]): [string, LegacyService] => [
    path,
    (body, call) => {
      const { module, action } = findOwner(candidates, body, call.tables) ?? refuse(`${path} 没有这种申请`)
      return accepted(action(body, call, module))
    },
  ])
  return Object.fromEntries(services)
}
