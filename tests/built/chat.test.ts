/*
 * Lets two people chat in browsers of their own over the built app's socket, then tries that
 * socket without a login. The long test is one story whose steps build on each other: the unread
 * counts and the closing list of messages hold only if what came before went as written.
 * `openChats` and `write` act as a user would, while `status` and `message` find what a page
 * shows.
 */
import type { Page } from 'playwright'
import { io } from 'socket.io-client'
import { expect, test } from 'vitest'
import { goTo, serveBuilt } from './built'

const built = serveBuilt()

async function openChats(page: Page) {
  await page.getByRole('button', { name: 'Menu' }).click()
  // What has come by now is counted beside its name.
  await page
    .getByRole('dialog')
    .getByRole('link', { name: /^Chat( \d+)?$/ })
    .first()
    .click()
  await page.getByRole('link', { name: 'Start Chat' }).waitFor()
}

async function write(page: Page, text: string) {
  await page.getByLabel('Type a message').fill(text)
  await page.getByRole('button', { name: 'Send' }).click()
}

const status = (page: Page, text: string) => page.getByRole('banner').getByText(text)
const message = (page: Page, text: string) => page.getByRole('listitem').filter({ hasText: text })

test('two people chat over the real socket, and what one misses reaches him later, once', async () => {
  const [priya, sanjay] = await Promise.all([built.logIn('E1001'), built.logIn('M1001')])
  await Promise.all([openChats(priya), openChats(sanjay)])
  await priya.getByRole('link', { name: 'Start Chat' }).click()
  await priya.getByLabel('Enter Employee Name').fill('sanjay')
  await priya.getByRole('link', { name: /Sanjay Kulkarni/ }).click()
  await status(priya, 'Online').waitFor()

  // Letters outside Latin and both kinds of quotes must arrive unchanged, for the closing list
  // compares this text exactly.
  const first = 'नमस्ते, it\'s "urgent"'
  await write(priya, first)
  const card = sanjay.getByRole('link', { name: /Priya Nair/ })
  await card.getByText('1 unread').waitFor()
  await card.click()
  await status(sanjay, 'Online').waitFor()
  // Filled in but not sent, so that the other side sees the typing; the next `write` replaces this
  // draft instead of adding to it.
  await sanjay.getByLabel('Type a message').fill('On')
  await status(priya, 'Typing…').waitFor()
  await write(sanjay, 'On my way')
  await message(priya, 'On my way').waitFor()

  // A reload ends his login. In the chat he would read what comes at once.
  await goTo(sanjay, 'home')
  await sanjay
    .getByRole('button', { name: /^Punch/ })
    .first()
    .waitFor()
  await sanjay.reload()
  await write(priya, 'Bring the keys')
  await message(priya, 'Bring the keys').getByText('Today').waitFor()
  // A message written offline has to fail for good: the closing list leaves it out, and would
  // differ if it were sent on reconnecting.
  await priya.context().setOffline(true)
  await write(priya, 'Never mind')
  await message(priya, 'Never mind').getByText('Not sent').waitFor()
  await priya.context().setOffline(false)

  await built.signIn(sanjay, 'M1001')
  await openChats(sanjay)
  await card.getByText('1 unread').waitFor()
  await card.click()
  await write(priya, 'See you')
  await message(sanjay, 'See you').waitFor()
  expect(await sanjay.getByRole('log').locator('p').allTextContents()).toEqual([
    first,
    'On my way',
    'Bring the keys',
    'See you',
  ])
})

test('a socket without a good token is turned away', async () => {
  const socket = io(built.address, {
    path: '/suite/chat',
    auth: { token: 'forged' },
    transports: ['websocket'],
  })
  // Either event settles the promise, so a token that is accepted fails the comparison at once
  // instead of running into the time limit.
  const outcome = await new Promise(resolve => {
    socket.on('connect', () => resolve('connected')).on('connect_error', ({ message }) => resolve(message))
  })
  socket.close()
  expect(outcome).toBe('Unauthorized')
})
