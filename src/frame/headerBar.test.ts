import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { openApp } from '#tests/openApp'
import { header } from './header'
import { currentPage, type HeaderControls, navigate } from './pages'

const bar = page.getByRole('banner')

test("hands its controls to the page on show, and clears them with the page's end", async () => {
  await openApp({ as: 'E1001', route: 'holiday_list' })
  await expect.element(bar).toHaveTextContent('Holiday List')
  const controls = {
    search: vi.fn(),
    cancelSearch: vi.fn(),
    openFilter: vi.fn(),
    addNewFromHeader: vi.fn(),
    changeView: vi.fn(),
    selectAllItems: vi.fn(),
    unSelectAll: vi.fn(),
  } satisfies Partial<HeaderControls>
  Object.assign(currentPage()!, controls)

  header.set({ search: true, add: true, toggle: true, toggleIcon: 'list' })
  await bar.getByRole('button', { name: 'Search' }).click()
  await userEvent.keyboard('{Enter}')
  expect(controls.search).not.toHaveBeenCalled()
  await bar.getByRole('searchbox').fill(' rao ')
  await userEvent.keyboard('{Enter}')
  expect(controls.search).toHaveBeenCalledExactlyOnceWith(' rao ')
  await bar.getByRole('button', { name: 'Close search' }).click()
  expect(controls.cancelSearch).toHaveBeenCalledOnce()

  await bar.getByRole('button', { name: 'Filter' }).click()
  expect(controls.openFilter).toHaveBeenCalledOnce()

  await bar.getByRole('button', { name: 'Add' }).click()
  expect(controls.addNewFromHeader).toHaveBeenCalledOnce()
  await bar.getByRole('button', { name: 'Show as a list' }).click()
  await bar.getByRole('button', { name: 'Show as a grid' }).click()
  expect(controls.changeView).toHaveBeenCalledTimes(2)

  header.set({ selectedCount: 7 })
  await expect.element(bar).toHaveTextContent('7 selected')
  await bar.getByRole('button', { name: 'Select all' }).click()
  expect(controls.selectAllItems).toHaveBeenCalledOnce()
  navigate('home')
  await expect.element(bar).toHaveTextContent('KelvoHR')
})
