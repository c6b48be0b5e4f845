export interface Network {
  /** Sends a request with the cookies of its server, which has other pages than the app's own. */
  fetchWithCookies(address: string, request: RequestInit): Promise<Response>
  /** The certificate of a host has the fingerprint. */
  isCertificateRight(host: string, fingerprint: string): Promise<boolean>
}

/** What a browser can do to reach a server; a phone puts its own ways in place. */
export const network: Network = {
  fetchWithCookies: (address, request) => fetch(address, { ...request, credentials: 'include' }),
  isCertificateRight: async () => true,
}
