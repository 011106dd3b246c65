import { accepted, refuse } from '../answer'
import type { Row, Tables } from '../tables'
import type { LegacyService } from './call'
import type { Member, Module } from './module'

interface Offer {
  module: Module
  member: Member
}

/** Of the modules that share a member, the one whose record is meant. A row's request names none, and any will do. */
function meant(offers: Offer[], body: unknown, tables: Tables): Offer | undefined {
  if (offers.length === 1) return offers[0]
  const sent = Object(body) as Row
  const owner = offers.find(({ module: { table, key, owns } }) =>
    owns?.(tables.find(table, key, Number(sent[key])) ?? sent),
  )
  return owner ?? ('in_sp_id' in sent ? undefined : offers[0])
}

/** The members of all modules by their paths. */
export function controllers(modules: Module[]): Record<string, LegacyService> {
  const paths = new Map<string, Offer[]>()
  for (const module of modules) {
    for (const [name, member] of Object.entries(module.members)) {
      const path = `${module.controller}/${name}`
      const others = paths.get(path) ?? []
      if (others.some((other) => !other.module.owns || !module.owns || other.module.table !== module.table)) {
        throw new Error(`The path "${path}" is defined twice`)
      }
      paths.set(path, [...others, { module, member }])
    }
  }
  const services = [...paths].map(([path, offers]): [string, LegacyService] => [
    path,
    (body, call) => {
      const { module, member } = meant(offers, body, call.tables) ?? refuse(`${path} 没有这种申请`)
      return accepted(member(body, call, module))
    },
  ])
  return Object.fromEntries(services)
}
