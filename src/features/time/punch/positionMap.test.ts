/*
 * Checks the position popup without a network: cancelling the question closes the map, while
 * retrying once the network is back lets it find the position.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { button, told } from '#tests/taps'

test('without a network the map is given up, or finds the position once there is one', async () => {
  const { online } = await openApp({ as: 'E1001' })
  const map = page.getByRole('dialog', { name: 'Current Location' })
  online(false)
  await button('Current Location').click()
  await told('Check your network connection and try again.', 'Cancel')
  await expect.element(map).not.toBeInTheDocument()

  await button('Current Location').click()
  const retry = page.getByRole('alertdialog').getByRole('button', { name: 'Retry' })
  await expect.element(retry).toBeVisible()
  // The network has to return before the tap on Retry, or the same question would come again.
  online(true)
  await retry.click()
  await expect.element(map).toHaveTextContent('Latitude: 18.5204, Longitude: 73.8567')
})
