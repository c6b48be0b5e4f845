import { coreService } from '../../server/servers'
import type { LoginTables } from '../../session/login'

export interface LoginRequest {
  Empcode: string
  TokenValue: string
  /** The password, encrypted, and its key. */
  Password?: string
  SyncValue?: string
  /** The captcha service's answer; each is sent once. */
  CapRes?: string
  /** 2 where the user confirmed to go on. */
  Confirmed?: 2
  Source: 'mobile'
}

/** Codes of the reply: 1 logged in, 2 asks for a confirmation, 3 asks for a one-time password. */
export const login = (request: LoginRequest) =>
  coreService.post<LoginTables>('login', request, { anyCode: true, timeout: 30_000 })
