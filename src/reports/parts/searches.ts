/*
 * Derives links to criteria pages from a short name, which yields the page, its callback and, by
 * default, `selectnum`.
 */
import type { CriteriaLink } from '../engine'

const keyed = (name: string, selectnum = name): CriteriaLink => ({
  page: `${name}Search`,
  callback: `mSearch${name}CallBack`,
  extras: () => ({ selectnum }),
})

/** Links to the criteria pages. */
export const opendepbfSearch = keyed('depbf')
export const opendepkqSearch = keyed('depkq')
export const opendepxfSearch = keyed('depxf')
export const openkhbfSearch = keyed('khbf')
/**
 * Opens `mykqSearch` with callback `mSearchmykqCallBack`, but passes `khbf` as `selectnum`.
 */
export const openMykqSearch = keyed('mykq', 'khbf')
export const openyxsmxSearch = keyed('yxsmx')
export const opnesbzysel = keyed('sbzy', 'depbf')
/**
 * Only the page differs; callback and `selectnum` remain those of `depbf`.
 */
export const openrcjhbbSearch = { ...opendepbfSearch, page: 'rcjhbbSearch' }
