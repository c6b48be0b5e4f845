export { authenticateUserForPMS as default } from './request'
