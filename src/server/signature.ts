import { hmac } from '@noble/hashes/hmac.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import deployment from '#deployment'

const key = Uint8Array.from(atob(deployment.keys.HashKey), char => char.charCodeAt(0))

/** The signature of a request body. */
export const signature = (body: string) => bytesToHex(hmac(sha256, key, utf8ToBytes(body)))
