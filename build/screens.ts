import { readdirSync } from 'node:fs'
import type { Plugin } from 'vite'
import { listScreens } from '../scripts/screens.js'
import { pathsByName } from '../src/frame/screenNames.ts'

/** Screens are found by their names alone: no build or server starts while two share one. */
export const screens = (): Plugin => ({
  name: 'screens',
  buildStart() {
    const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
    pathsByName(files.filter(file => /\.(page|popup|view)\.ts$/.test(file)))
    listScreens()
  },
  watchChange(_, { event }) {
    if (event === 'update') return
    try {
      listScreens()
    } catch {
      // A folder has gone while it was read, as where another branch is checked out; its last file tells of it, too.
    }
  },
})
