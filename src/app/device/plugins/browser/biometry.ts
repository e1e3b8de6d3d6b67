import type { Biometry } from '../biometry';

/** Under this name the browser keeps the id of the passkey that was made for this page. */
const PASSKEY = 'biometryPasskey';

/** The device's own check of its user, by a passkey that never leaves it. */
export const biometry: Biometry = {
  async checkBiometry() {
    // passkeys need a host name: a page that was opened by its IP address cannot have one
    const isAvailable =
      !/^[\d.]+$/.test(location.hostname) &&
      ((await globalThis.PublicKeyCredential?.isUserVerifyingPlatformAuthenticatorAvailable()) ?? false);
    return {
      isAvailable,
      biometryType: isAvailable ? 1 : 0,
      code: isAvailable ? '' : 'biometryNotAvailable',
    };
  },

  async authenticate() {
    const passkey = localStorage.getItem(PASSKEY);
    try {
      await (passkey ? usePasskey(passkey) : createPasskey());
    } catch (error) {
      throw Object.assign(new Error('The user was not recognised', { cause: error }), { code: 'userCancel' });
    }
  },
};

const challenge = () => crypto.getRandomValues(new Uint8Array(32));

async function usePasskey(passkey: string): Promise<void> {
  const id = Uint8Array.from(atob(passkey), (character) => character.charCodeAt(0));
  await navigator.credentials.get({
    publicKey: {
      challenge: challenge(),
      allowCredentials: [{ type: 'public-key', id, transports: ['internal'] }],
      userVerification: 'required',
    },
  });
}

async function createPasskey(): Promise<void> {
  const created = await navigator.credentials.create({
    publicKey: {
      challenge: challenge(),
      rp: { name: document.title },
      user: { id: challenge(), name: document.title, displayName: document.title },
      pubKeyCredParams: [
        { type: 'public-key', alg: -7 },
        { type: 'public-key', alg: -257 },
      ],
      authenticatorSelection: { authenticatorAttachment: 'platform', userVerification: 'required' },
    },
  });
  if (!(created instanceof PublicKeyCredential)) throw new Error('No passkey was made');
  localStorage.setItem(PASSKEY, btoa(String.fromCharCode(...new Uint8Array(created.rawId))));
}
