import type { Route } from '#frame/openRoutes'
import type { Address } from '#frame/pages'
import { routes } from '#frame/routes'

/** One address of each page that needs a login and takes nothing in its address. */
export const everyAddress = Object.entries<Route>(routes)
  .filter(
    ([address, { page, open }], index, all) =>
      !open && !address.includes(':') && all.findIndex(([, other]) => other.page === page) === index,
  )
  .map(([address]) => address as Address)
