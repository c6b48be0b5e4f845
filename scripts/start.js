// Serves the built app with the demo company.
import { preview } from 'vite'

// Another project's server may have the usual port.
const server = await preview({ preview: { strictPort: false } })
console.log(`
KelvoHR runs with the demo company:  ${server.resolvedUrls.local[0]}

Log in with company code DEMO, employee code E1001, password demo.
M1001 is the manager of E1001, H1001 works in HR; PIN 1234.
Company NEXT has the second generation of screens; AMBRA is the bank's edition, with the pensioner P1001.
`)
