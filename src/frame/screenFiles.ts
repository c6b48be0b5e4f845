import { pathsByName } from './screenNames'
import type { Code } from './screens'

/** How each screen's code is fetched. The table is long: the login page does without it. */
export const files = import.meta.glob<Code>([
  '../{features,ui}/**/*.{page,popup,view}.ts',
  '!../features/account/login/userLogin.page.ts',
])

export const paths = pathsByName(Object.keys(files))
