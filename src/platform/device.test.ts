/*
 * Clears storage before filling it, so that deviceId finds no earlier id and has to store a new
 * one.
 */
import { expect, test } from 'vitest'
import { fillStorage } from '../../tests/harness'
import { deviceId } from './device'

test('a browser without room to store its id reports none, rather than an error', async () => {
  localStorage.clear()
  fillStorage()
  expect(await deviceId()).toBe('')
})
