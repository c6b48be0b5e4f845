/** The roster's page opens only once there is a roster to show. */
export { loadRoster as beforeRoster } from './store'
