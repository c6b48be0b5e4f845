import { existsSync } from 'node:fs'

// The shell starts much faster than the whole browser, which serves where there is no other.
const known = ['/usr/bin/chromium-headless-shell', '/usr/bin/chromium']

export const executablePath = process.env.CHROMIUM ?? known.find(existsSync) ?? known[0]
