/*
 * Encrypts and decrypts a text with a passphrase. Both directions derive key and IV from the
 * passphrase and an eight-byte salt that travels with the data: bytes 0 to 7 are the header, 8 to
 * 15 the salt, and the ciphertext starts at 16.
 */
import { cbc } from '@noble/ciphers/aes.js'
import { md5 } from '@noble/hashes/legacy.js'
import { concatBytes, randomBytes, utf8ToBytes } from '@noble/hashes/utils.js'

/** Passphrase-based AES-256 in the salted text format of OpenSSL. */

const header = utf8ToBytes('Salted__')

/**
 * Chains three 16-byte digests: the first two form the 32-byte key, the third is the IV. Another
 * order would make texts that are already stored unreadable.
 */
function cipher(passphrase: string, salt: Uint8Array) {
  const secret = concatBytes(utf8ToBytes(passphrase), salt)
  const first = md5(secret)
  const second = md5(concatBytes(first, secret))
  const iv = md5(concatBytes(second, secret))
  return cbc(concatBytes(first, second), iv)
}

export function encrypt(text: string, passphrase: string): string {
  const salt = randomBytes(8)
  const bytes = concatBytes(header, salt, cipher(passphrase, salt).encrypt(utf8ToBytes(text)))
  return btoa(String.fromCharCode(...bytes))
}

/** Returns '' if the passphrase is wrong or the data is corrupt. */
export function decrypt(encrypted: string, passphrase: string): string {
  try {
    const bytes = Uint8Array.from(atob(encrypted), (letter) => letter.charCodeAt(0))
    const text = cipher(passphrase, bytes.slice(8, 16)).decrypt(bytes.slice(16))
    // With `fatal`, invalid UTF-8 throws and ends in the catch instead of yielding replacement
    // characters.
    return new TextDecoder('utf-8', { fatal: true }).decode(text)
  } catch {
    return ''
  }
}
